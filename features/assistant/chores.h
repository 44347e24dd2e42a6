#pragma once
#include <string>

#include "features/assistant/AssistantManager.h"
#include "features/assistant/StepSequence.h"

// The daily chores: one button does all that are switched on, one after the other, also while their page
// doesn't show.
namespace layer::AssistantManager {

struct Chore {
  int64_t id = 0;  // of its switch
  std::string text = {};
  std::optional<Cost> spends = {};  // tells an option of the chore above it
};
List<Chore> chores();  // in their order, each followed by its options
void resetChores();    // their switches

inline constexpr std::string_view choresEnded = "AssistantChoresEnded";
bool doesChores();
void startChores();
void stopChores();

// What the sources of the chores share.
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
