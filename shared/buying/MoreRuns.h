#pragma once
#include "core/QuestionMoment.h"
#include "core/Registered.h"
#include "screens/Screen.h"

// A window that asks how many more runs the player buys, or attempts at something else. Each costs
// what the next step of its price ladder says (PriceLadder.h). When the window has closed, it raises
// the event "ioc_buynumberfinish".
namespace layer::MoreRuns {

enum class Kind { dungeonCount = 1, storySweeps, storyFights, bossMapTimes, personalBossTimes, teamRewards };

// Declared by a feature for a kind of purchase: the key of the text that says how many may still be bought,
// and the function that buys them.
struct Purchase : Registered<Purchase> {
  Purchase(
      Kind kind, std::string_view limitKey, void (*request)(int64_t dungeonId, int64_t count),
      std::source_location at = std::source_location::current())
      : Registered(at), kind(kind), limitKey(limitKey), request(request) {}
  const Kind kind;
  const std::string_view limitKey;
  void (*const request)(int64_t dungeonId, int64_t count);
};

struct Offer {
  int64_t priceLadder = 0;  // an ID in the table ConsumptionTime
  std::string title = {};
  int64_t bought = 0, left = 0;  // bought today, and how many may still be bought
  // How many are bought by now. The last purchase may be counted while the window
  // is open, and changes the price.
  Function<int64_t()> boughtByNow = {};
  Kind kind = Kind::dungeonCount;
  int64_t dungeonId = 0;
  std::string tip = {};
  Callback<int64_t> buy = {};  // buys them, in place of the Purchase of this kind
  Callback<> cancel = {};
  message::QuestionMoment asked = {};
};
inline const Screen<Offer> MoreRunsPanel{.path = "ui/Common/BuyNumber", .chain = 1300, .layer = 1};

}  // namespace layer::MoreRuns
