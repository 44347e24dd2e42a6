#pragma once
#include <string>

#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"

namespace layer {

// What using the items of a kind does, told by the feature that they belong to:
//
//   const ItemUse thanks{{.useTypes = {68}, .use = [](const ItemUse::Used& box) {
//   giveThanks(box.stack.m_id); }}};
class ItemUse : public Registered<ItemUse> {
 public:
  struct Used {  // a stack whose use button was pressed
    const msg::BagItemRecord stack;
    const ItemRow& item;
    Callback<> leave, back;

    void useOne() const;
    void use() const;  // asks how many, if there are several
    void ask(std::string text) const;
    Callback<> wayOut() const;  // leave, or what hides the player's own screens
  };
  struct Success {  // as the server has told it
    const msg::GS2U_UseItem& reply;
    const ItemRow& item;
    std::string name;
  };

  struct Definition {
    List<int64_t> useTypes = {};
    int64_t itemType = 0, detailedType = 0;  // or all items of one of these

    void (*use)(const Used& used) = nullptr;
    void (*succeeded)(const Success& used) = nullptr;  // in place of showing what was gained
    void (*wear)(int64_t uid) = nullptr;               // a stack can be put on
  };
  explicit ItemUse(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
