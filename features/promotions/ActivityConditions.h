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

// What an entry of an activity or a task of the battle pass asks for: `target` times the thing with this id.
struct ActivityCondition {
  // Only the conditions that code treats differently from others.
  enum Id : int64_t {
    logins = 1,
    recharged,
    singleRecharge = 4,  // `target` diamonds in one payment
    rechargesOf = 18,    // `target` payments of at least `param` diamonds each
    ofOneKind,
    ofOneKindToo,
    itemsHeld = 34,
    allTasks = 49,
    bossesHunted = 55,
    bossesHuntedToo,
    rechargedToo = 139
  };
  // Within which time the player can claim the entry only so often. `unlimited` shows no text about that,
  // `endless` tells the player that there is no limit.
  enum Limit : int64_t { unlimited, eachDay, inAll, eachWeek, endless };

  int64_t id = 0, target = 0, param = 0;
  int64_t limitKind = unlimited;
};
struct ConditionWay {
  std::string tip = {};  // what the player reads of the condition
  Callback<> go = {};    // leads to where they can meet it; empty: nothing does
};
// The tip's key is the prefix, the condition's id and the suffix.
ConditionWay wayOfCondition(
    const ActivityCondition& condition, std::string_view prefix, std::string_view suffix,
    const WayBack& around);

// The same for the first thing that an entry asks for. Entries and tasks have texts of their own.
ConditionWay wayOfEntry(const msg::ActivityEntry& entry, const WayBack& around);
ConditionWay wayOfTask(const msg::ActivityEntry& entry, const WayBack& around);

bool countsDiamonds(int64_t conditionId);  // its target is in diamonds, which players read as money

// Leads to where a condition can be met. For a feature that includes the promotions, and so can't be named by
// them; it declares this in its own source:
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
