/*
 * Holds the ids of the activities that the server has switched on for the account, and raises an
 * event when they change. setSwitches() replaces the whole set, setSwitch() changes a single id,
 * and OpenWindow sets its timers anew on their event. Questions about rewards are passed by name
 * to the features that answer them.
 */
#include "shared/activities/ServerSwitchManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "schema/ServerSwitchManager.h"

namespace layer {
namespace ServerSwitchManager {
namespace {

struct State {
  std::set<int64_t> open;
  bool known = false;
};
AccountState<State> state;

void setSwitches(const msg::GS2U_ActivityOpenList& list) {
  state->open.clear();
  state->known = true;
  for (const auto& activity : list.m_activity_list) state->open.insert(activity.m_activityID);
  // Raised only once the set is complete, since listeners may ask activityIsOpen() in turn.
  eventHub::emit(changed);
  eventHub::emit("UnlockVipFunc");
  eventHub::emit("RefreshAntiAddictionBtn");
}

// Opens the welfare screen, for features that call this module by name.
void openPanel(int64_t page, Callback<> back) {
  callFeature("WelfareManager.OpenPanel", {page, asValue(back)});
}

}  // namespace

bool isLoginRewardTaken(int64_t day) { return callFeature("WelfareManager.IsLoginRewardGot", {day}).truth(); }
bool isLevelRewardTaken(int64_t level) {
  return callFeature("WelfareManager.LevelRewardGot", {level}).truth();
}
bool isFirstRechargeRewardTaken() {
  return callFeature("FirstOrDayRechargeManager.CurDayFirstRewardHasGetted", {1}).truth();
}

// An unlisted id counts as off, also before the first list; knowsSwitches() tells the two cases
// apart.
bool activityIsOpen(int64_t switchId) { return state->open.contains(switchId); }
bool knowsSwitches() { return state->known; }

void setSwitch(int64_t switchId, bool open) {
  if (open) state->open.insert(switchId);
  else state->open.erase(switchId);
  eventHub::emit(changed, switchId);
}

}  // namespace ServerSwitchManager

namespace BenefitManager = ServerSwitchManager;  // its name outside the layer
MODULE(
    "manager/BenefitManager", BenefitManager, activityIsOpen, knownAs("ActivityOpenList", setSwitches),
    openPanel, knownAs("IsLoginRewardGot", isLoginRewardTaken), knownAs("LevelRewardGot", isLevelRewardTaken))

}  // namespace layer
