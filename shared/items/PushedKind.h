#pragma once

#include "core/Function.h"
#include "core/Registered.h"
#include "schema/Host.h"
#include "shared/items/PushItemManager/PushItemManager.h"

namespace layer {

// What the player is offered to use as soon as they get it, told by the feature that it belongs to:
//
//   const PushedKind books{{.type = PushType::HolyShieldSkill, .functionId = 310, .detailedType = 175,
//                           .holds = teachesSkill}};
//
// The first kind that an item fits has it: those in a later turn take what the others leave.
class PushedKind : public Registered<PushedKind> {
 public:
  using Item = msg::BagItemRecord;
  using Push = PushItemManager::Push;
  using PushType = PushItemManager::PushType;

  static int64_t itself(const Item& item) { return item.m_cfg_id; }
  static constexpr std::nullptr_t eachStack = nullptr;

  struct Definition {
    PushType type;
    int64_t functionId = 0, switchId = 0;  // offered while these are open
    List<int64_t> itemTypes = {};
    int64_t detailedType = 0;                            // 0: any
    Function<bool(const ItemRow& item)> is = {};         // besides its types
    Function<bool(const Item& item)> holds = {};         // asked again before it is shown
    Function<int64_t(const Item& item)> place = itself;  // one offer for each
    Function<int64_t(const Item& item)> score = {};      // a better one takes that place
    // What isn't there as an item: whose offer it is now, for the reason that it came with, or 0.
    Function<int64_t(int64_t id, int64_t reason)> meant = {};
    std::string_view verb = "PushItemPanel_Use";
    Function<void(const Push& push)> use = {};  // in place of what the item's own button does
    int64_t turn = 0;
  };
  PushedKind(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.turn), definition(std::move(definition)) {}

  static const PushedKind* of(const ItemRow& item);
  static const PushedKind* of(PushType type);
  bool isOpen() const;

  const Definition definition;
};

}  // namespace layer
