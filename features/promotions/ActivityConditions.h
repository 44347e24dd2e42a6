#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/Registered.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {
namespace msg {
struct ActivityEntry;
}

// What an entry of a promotion or a season's task asks for, and where the player can do it.
struct ActivityCondition {
  // Those that are treated in a way of their own.
  enum Id : int64_t {
    logins = 1,
    recharged,
    singleRecharge = 4,  // of one payment
    rechargesOf = 18,    // so many, each of at least that
    ofOneKind,
    ofOneKindToo,
    itemsHeld = 34,
    allTasks = 49,
    bossesHunted = 55,
    bossesHuntedToo,
    rechargedToo = 139
  };
  // How often it may be claimed.
  enum Limit : int64_t { unlimited, eachDay, inAll, eachWeek, endless };

  int64_t id = 0, target = 0, param = 0;
  int64_t limitKind = unlimited;
};
struct ConditionWay {
  std::string tip = {};
  Callback<> go = {};  // it may lead nowhere
};
// The tip's key is the prefix, the condition's id and the suffix.
ConditionWay wayOfCondition(
    const ActivityCondition& condition, std::string_view prefix, std::string_view suffix,
    const WayBack& around);

// The same for the first thing that an entry asks for. Entries and tasks have texts of their own.
ConditionWay wayOfEntry(const msg::ActivityEntry& entry, const WayBack& around);
ConditionWay wayOfTask(const msg::ActivityEntry& entry, const WayBack& around);

bool countsDiamonds(int64_t conditionId);  // and shows them as money

// The way to what meets a condition, in the source of a feature that stands above the promotions:
//
//   const ConditionDestination turns{47, [](const WayBack& around) { ... }};
struct ConditionDestination : Registered<ConditionDestination> {
  using Go = void (*)(const WayBack& around);
  ConditionDestination(int64_t condition, Go go, std::source_location at = std::source_location::current())
      : Registered(at), condition(condition), go(go) {}

  const int64_t condition;
  const Go go;
};

}  // namespace layer
