/*
 * Keeps the state of a visit to the daily screens: the tab that shows and the callback that leads
 * back. openPanel stores both and then opens the panel; goBack hands control to that callback,
 * while way() offers a return to callers that leave only for a while. The same table of tabs also
 * feeds the menu's red dot.
 */
#include "features/daily/DailyTaskMainManager.h"

#include "core/Module.h"
#include "core/anyOf.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"
#include "screens/VisitState.h"
#include "screens/closeShown.h"
#include "shared/activities/BenefitManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DailyTaskMainManager {
namespace {

// tab() picks from here by index, 1 for RetrieveResources and 0 for any other number, so entries
// can't be swapped or put in between without changing it.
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
  // A visit starts on the day's tasks, and goBack returns to this value too.
  int64_t tab = DailyTask;
  Callback<> back;
};
VisitState<State> state{DailyTaskMainPanel.name};

const MainMenuEntry entry{{.name = "DailyTaskBtn", .gate = {tabs[0].functionId}, .red = isRed}};
const JumpTarget jump{{tabs[0].functionId}, [](const Jumped& to) { openPanel(to.back); }};

}  // namespace

// Both conditions must hold: the function is unlocked, and the server switch is on if the tab
// names one.
bool Tab::isOpen() const {
  return !GuideManager::isLocked(functionId) && (!switchId || BenefitManager::activityIsOpen(switchId));
}
const Tab& tab(int64_t number) { return tabs[number == RetrieveResources ? 1 : 0]; }
int64_t shownTab() { return state->tab; }
void turned(int64_t tab) { state->tab = tab; }

void openPanel(Callback<> back, int64_t tab) {
  // A second call during a visit changes neither the tab nor the way back.
  if (DailyTaskMainPanel.isOpen()) return;
  state->back = std::move(back);
  // asLeft is no tab of its own; it leaves the stored number as it is.
  if (tab != asLeft) state->tab = tab;
  DailyTaskMainPanel.Open();
}
void dismiss() {
  // The tips and the calendar are separate screens, so closing the main panel is not relied on to
  // remove them.
  closeShown(DailyTaskTipsPanel, DailyTaskCalendarPanel);
  DailyTaskMainPanel.Close();
  tab(state->tab).close();
}
WayBack way() {
  return keeping({dismiss, [] { DailyTaskMainPanel.Open(); }});
}
void goBack() {
  // Emptying the stored callback before it runs keeps it from running twice, and lets it start a
  // new visit with a callback of its own.
  const auto back = std::exchange(state->back, {});
  dismiss();
  state->tab = DailyTask;
  back();
}

bool isRed() {
  // A tab that isn't open can't light the dot, even if its own check would.
  return anyOf(tabs, [](const Tab& tab) { return tab.isOpen() && tab.redPoint(); });
}

}  // namespace DailyTaskMainManager

MODULE("manager/DailyTaskMainManager", DailyTaskMainManager, openPanel)

}  // namespace layer
