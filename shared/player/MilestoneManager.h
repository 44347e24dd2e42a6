#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Node.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

// Milestones of the player's level. One that was reached gives a bonus once it is activated, and sells each
// of its goods once.
namespace layer::MilestoneManager {

inline const Screen<> MilestonesPanel{
    .path = "ui/ActionPanel/ActionPanel", .chain = Chains::milestoneScreens};
struct MilestoneGoods {
  int64_t milestone = 0;
  bool reached = false;  // they may be bought
};
inline const Screen<MilestoneGoods> MilestoneGoodsPanel{
    .path = "ui/ActionPanel/ActionItemPanel", .chain = Chains::milestoneScreens};

int64_t currentMilestone();     // the first that isn't activated yet, otherwise the last one; 0: none
int64_t activatedMilestones();  // how many were activated
int64_t nextMilestone();        // the first that the player's level hasn't passed; 1 when it has passed all
bool hasWaitingMilestone();     // one up to nextMilestone() waits to be activated

bool waitsForActivation(int64_t id);
bool isBought(int64_t id, int64_t goods);
int64_t goodsLeft(int64_t id);
bool isSoldOut(int64_t id);
std::vector<int64_t> soldOutMilestones();  // in the reverse order of the server's list

// Rows of a battle property and its value: what the activated milestones add up to, and how they are written.
List<List<int64_t>> activeBonus();
std::string bonusText(const List<List<int64_t>>& bonus);

void activateMilestone(int64_t id);
void buyMilestoneGoods(int64_t id, int64_t goods);

struct View {  // the screen of the milestones
  virtual void milestonesChanged() = 0;

 protected:
  ~View() = default;
};
inline ViewSlot<View> view;

}  // namespace layer::MilestoneManager
