#pragma once
#include <string>

#include "features/assistant/AssistantManager.h"
#include "features/assistant/StepSequence.h"

// The daily chores: one button does all that are switched on, one after the other. They go on when
// their page closes.
namespace layer::AssistantManager {

struct Chore {
  int64_t id = 0;  // a ChoreId
  std::string text = {};
  std::optional<Cost> spends = {};  // what it would cost; only options of a chore have this
};
List<Chore> chores();  // in their order, each followed by its options
void resetChores();    // sets their switches as they were at first

inline constexpr std::string_view choresEnded = "AssistantChoresEnded";
bool doesChores();
void startChores();
void stopChores();

// What only the sources of the chores share. From 107 on these are options of a chore.
enum ChoreId : int64_t {
  smelting = 1,
  retrieval,
  gifts,
  wages,
  dailyTasks,
  boxes,
  stamina,
  achievements,
  potions,
  retrievalTakesDiamonds = 107,
  secondGift,
  thirdGift,
  giftsTakeDiamonds,
  buysFlags
};
StepSequence& choreSequence();
List<StepSequence::Step> giftSteps(), wageSteps();
void buyFlags(Callback<> next);
List<Chore> giftOptions();

}  // namespace layer::AssistantManager
