#pragma once
#include <string>

#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"

namespace layer {

// What the use of certain items does. The feature that they belong to declares it:
//
//   const ItemUse thanks{{.useTypes = {68}, .use = giveThanks}};
class ItemUse : public Registered<ItemUse> {
 public:
  struct Used {  // a stack that the player wants to use
    const msg::BagItemRecord stack;
    const ItemRow& item;
    Callback<> leave, back;

    void useOne() const;
    void use() const;                  // asks how many, if the stack has several
    void ask(std::string text) const;  // uses one once the player has agreed to this question
    Callback<> wayOut() const;         // `leave`, or else a call that hides the screens of the bag
  };
  struct Success {  // the server has answered that the item was used
    const msg::GS2U_UseItem& reply;
    const ItemRow& item;
    std::string name;
  };

  struct Definition {
    // The items that are meant: those with one of these use types, or of one of these types.
    List<int64_t> useTypes = {};
    int64_t itemType = 0, detailedType = 0;

    void (*use)(const Used& used) = nullptr;           // called when the player presses the button
    void (*succeeded)(const Success& used) = nullptr;  // tells the result; without it, what was gained shows
    void (*wear)(int64_t uid) = nullptr;               // for items that can be put on
  };
  explicit ItemUse(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
