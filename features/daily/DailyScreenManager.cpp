/*
 * Opens, leaves and restores the daily frame, and remembers which tab shows and where the player
 * came from. Entries from the menu, from jumps and from other modules all end in openScreen, which
 * fills the state before the frame reads it. Leaving goes through goBack for good, or through
 * wayBackHere for a detour.
 */
#include "features/daily/DailyScreenManager.h"

#include "core/Module.h"
#include "core/anyOf.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"
#include "screens/VisitState.h"
#include "screens/closeShown.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DailyScreenManager {
namespace {

// The order counts: tab() finds the entries by place, and the menu entry and jump below take their
// function from the first one.
const Tab tabs[] = {
    {.name = "Daily_text_name",
     .help = "Daily_introduce",
     .screen = DailyTaskPanel.name,
     .functionId = DailyTaskManager::functionId,
     .redPoint = DailyTaskManager::isRed,
     .open = [] { DailyTaskPanel.Open(); },
     .close = [] { DailyTaskPanel.Hide(); }},
    {.name = "AutoExport1445",
     .screen = RetrieveResourcesManager::RetrieveResourcesPanel.name,
     .functionId = 231,
     .switchId = 90,
     .redPoint = RetrieveResourcesManager::isRed,
     .open = RetrieveResourcesManager::openTab,
     .close = RetrieveResourcesManager::closeTab}};

struct State {
  int64_t tab = DailyTask;
  Callback<> back;
};
VisitState<State> state{DailyMainPanel.name};

const MainMenuEntry entry{{.name = "DailyTaskBtn", .gate = {tabs[0].functionId}, .red = isRed}};
const JumpTarget jump{{tabs[0].functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

}  // namespace

// A switchId of 0 asks for no server switch, so the first tab depends on its function alone, while
// the second needs function 231 and switch 90.
bool Tab::isOpen() const {
  return !GuideManager::isLocked(functionId) && (!switchId || ServerSwitchManager::activityIsOpen(switchId));
}
const Tab& tab(int64_t number) { return tabs[number == RetrieveResources ? 1 : 0]; }
int64_t shownTab() { return state->tab; }
void setShownTab(int64_t tab) { state->tab = tab; }

void openScreen(Callback<> back, int64_t tab) {
  // While the frame is open the call is dropped whole, so the first caller's way back stays in
  // place.
  if (DailyMainPanel.isOpen()) return;
  state->back = std::move(back);
  if (tab != asLeft) state->tab = tab;
  DailyMainPanel.Open();
}
// Leaves the stored tab and way back alone, so the frame can come up again as it was.
void dismiss() {
  closeShown(DailyTaskTipsPanel, DailyTaskCalendarPanel);
  DailyMainPanel.Close();
  tab(state->tab).close();
}
WayBack wayBackHere() {
  // Returns by Open() and not by openScreen, which would replace the stored way back with an empty
  // one.
  return keeping({dismiss, [] { DailyMainPanel.Open(); }});
}
void goBack() {
  // Taken out first and run last: the callback may open this frame again, and the resets here must
  // not wipe what that stores.
  const auto back = std::exchange(state->back, {});
  dismiss();
  state->tab = DailyTask;
  back();
}

bool isRed() {
  return anyOf(tabs, [](const Tab& tab) { return tab.isOpen() && tab.redPoint(); });
}

}  // namespace DailyScreenManager

namespace DailyTaskMainManager = DailyScreenManager;  // its name outside the layer
MODULE("manager/DailyTaskMainManager", DailyTaskMainManager, knownAs("openPanel", openScreen))

}  // namespace layer
