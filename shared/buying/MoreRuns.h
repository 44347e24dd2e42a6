#pragma once
#include "core/QuestionMoment.h"
#include "core/Registered.h"
#include "screens/Screen.h"

// Asks how many more attempts at something the player buys. Each costs what the next step of its price ladder
// says; the last step goes on for ever. "ioc_buynumberfinish" tells when the dialog has gone.
namespace layer::MoreRuns {

enum class Kind { dungeonCount = 1, storySweeps, storyFights, bossMapTimes, personalBossTimes, teamRewards };

// What a kind stands for, told by its feature: the text that says how many are left, and the request.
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
  int64_t costId = 0;  // of the price ladder
  std::string title = {};
  int64_t bought = 0, left = 0;          // today
  Function<int64_t()> boughtByNow = {};  // of what may be counted while it is open: its price follows
  Kind kind = Kind::dungeonCount;
  int64_t dungeonId = 0;
  std::string tip = {};
  Callback<int64_t> buy = {};  // in place of what the kind stands for
  Callback<> cancel = {};
  message::QuestionMoment asked = {};
};
inline const Screen<Offer> MoreRunsPanel{.path = "ui/Common/BuyNumber", .chain = 1300, .layer = 1};
// For callers by name.
void init(int64_t costId, std::string title, int64_t bought, int64_t left, int64_t kind, int64_t dungeonId);

}  // namespace layer::MoreRuns
