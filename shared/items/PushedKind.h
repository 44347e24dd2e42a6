#pragma once

#include "core/Function.h"
#include "core/Registered.h"
#include "schema/Host.h"
#include "shared/items/PushItemManager/PushItemManager.h"

namespace layer {

// A kind of item that the player is offered to use as soon as they get it. Its feature declares it in
// its own source:
//
//   const PushedKind books{{.type = PushType::HolyShieldSkill, .functionId = 310, .detailedType = 175,
//                           .isUseful = teachesSkill}};
//
// An item belongs to the first kind that it fits. Kinds are tried by their `turn`, the lowest first.
class PushedKind : public Registered<PushedKind> {
 public:
  using Item = msg::BagItemRecord;
  using Push = PushItemManager::Push;
  using PushType = PushItemManager::PushType;

  static int64_t itself(const Item& item) { return item.m_cfg_id; }
  static constexpr std::nullptr_t eachStack = nullptr;  // a `place` for kinds whose items don't compete

  struct Definition {
    PushType type;
    int64_t functionId = 0, switchId = 0;  // offered only while both are open; 0: always
    // An item is of this kind if it fits all three that are set.
    List<int64_t> itemTypes = {};
    int64_t detailedType = 0;
    Function<bool(const ItemRow& item)> fits = {};
    // Whether the player gains something by using it. Asked when it comes, and again before it is shown.
    Function<bool(const Item& item)> isUseful = {};
    // Of all items with the same place only one is offered: that with the highest score, or the first.
    Function<int64_t(const Item& item)> place = itself;
    Function<int64_t(const Item& item)> score = {};
    // Only for guardians, in place of isUseful: the id of the one to offer, from what offerGuardian was
    // given; 0: none.
    Function<int64_t(int64_t id, int64_t reason)> guardianToOffer = {};
    std::string_view verb = "PushItemPanel_Use";  // the key of the button's text
    Function<void(const Push& push)> use = {};    // replaces what the item's own button does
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
