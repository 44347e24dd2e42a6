/*
 * Plays through visits in which the player leaves a screen on a detour and that detour leads into
 * the same screen again. A WayBack has two halves: leave() starts the detour, and back(), handed
 * to the screen that opens next, leads to the older visit once the player quits there. The tests
 * check that an older visit keeps its own callback, tab or dialog while a newer one uses the same
 * panel.
 */
#include "screens/VisitState.h"

#include "features/couples/CoupleManager.h"
#include "features/daily/DailyScreenManager.h"
#include "features/darkflame/DarkFlameManager.h"
#include "features/deepholies/DeepHolyManager.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/looks/DressManager.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/WorldLevelManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

namespace {

// Nests four visits to one panel: the first has a callback that counts, and three detours each
// reopen the panel with the way back to the visit before. The quits must unwind them one at a
// time, so only the fourth reaches the counter.
TEST_F(InGame, WhoseWayLeadsThroughTheSameScreenOnceMoreStillComesBack) {
  opens({31, 150, 207, 208});
  for (int64_t part : {140, 77}) ServerSwitchManager::setSwitch(part, true);
  const struct {
    std::string_view screen;
    void (*open)(Callback<> back);
    WayBack (*way)() = nullptr;  // that of the feature; nullptr: the screen's own
  } cases[] = {
      {"DailyTaskMainPanel", [](Callback<> back) { DailyScreenManager::openScreen(back); },
       DailyScreenManager::wayBackHere},
      {"DailyTaskMainPanel", [](Callback<> back) { DailyScreenManager::openScreen(back); }},
      {"AnYanEquipMainPanel", [](Callback<> back) { DarkFlameManager::openScreen(1, 0, 0, back); },
       [] { return DarkFlameManager::visit.way; }},
      {"DeepHolyMainPanel", [](Callback<> back) { DeepHolyManager::openScreen(0, 0, 1, back); },
       [] { return DeepHolyManager::visit.way; }},
      {"DragonFireEquipPanel", [](Callback<> back) { DragonFireEquipManager::openDragonFire(1, back); },
       [] { return DragonFireEquipManager::visit.way; }},
      {"DragonFireEquipPanel", [](Callback<> back) { DragonFireEquipManager::openDragonFire(1, back); }},
      {"NewWorldLevelPanel", [](Callback<> back) { WorldLevelManager::openWorldLevel(back); }},
      {"MaxLevelPanel", [](Callback<> back) { MaxLevelManager::openMaxLevel(back); }},
      {"PlotMainPanel", [](Callback<> back) { DungeonWays::openMainStoryAnywhere(0, back); }},
      {"MainLineMainPanel", [](Callback<> back) { DungeonWays::openMainStoryAnywhere(1, back); }},
      {"CouplingMainPanel", [](Callback<> back) { CoupleManager::openScreen(back); }},
      {"DressPanel", [](Callback<> back) { DressManager::openDressPage(DressPage::headPage, back); }},
      {"AcquireMainPanel", [](Callback<> back) { DungeonHubManager::openHubTab(0, back); }},
  };
  for (const auto& [screen, open, way] : cases)
    for (const int64_t above : {0, 1, 3}) {  // how many of the detours begin on a screen above this one
      constexpr int64_t detours = 3;
      int64_t came = 0;
      auto quit = [&] {
        press(screen, "Btn_Quit");
        tick(1);
      };
      open([&] { ++came; });
      tick(1);
      for (int64_t detour = 0; detour < detours; ++detour) {
        // The first detours, as many as above says, start with leavingAll(), the rest with the way
        // of the feature or the screen. With above at 1 the kinds are mixed; 0 and 3 give unmixed
        // runs.
        const WayBack around = detour < above ? leavingAll({[] {}, [] {}}) : way ? way() : wayFrom(screen);
        around.leave();
        open(around.back);
        tick(1);
      }
      // Three quits for three detours: the panel must still be open and came still 0, since the
      // callback belongs to the oldest visit.
      for (int64_t detour = 0; detour < detours; ++detour) quit();
      ASSERT_TRUE(isOpen(screen)) << screen << above;
      EXPECT_EQ(came, 0) << screen;
      quit();
      EXPECT_FALSE(isOpen(screen)) << screen;
      EXPECT_EQ(came, 1) << screen;
    }
}

TEST_F(InGame, WhoComesBackToAnotherTabFindsTheFirstOneNewAtTheNextVisit) {
  constexpr int64_t missed = 90;
  opens({31, 231});
  ServerSwitchManager::setSwitch(missed, true);
  DailyScreenManager::openScreen({}, DailyScreenManager::RetrieveResources);
  tick(1);
  press("RetrieveResourcesPanel", "For coins");
  const WayBack way = DailyScreenManager::wayBackHere();
  way.leave();
  DailyScreenManager::openScreen(way.back, DailyScreenManager::DailyTask);
  tick(1);
  // The switch goes off while the tab waits at the end of the way back, so the return happens
  // without it. It goes on again just before the last opening.
  ServerSwitchManager::setSwitch(missed, false);
  // The first quit runs way.back, the second ends the visit to which that leads.
  for (int i = 0; i < 2; ++i) {
    press("DailyTaskMainPanel", "Btn_Quit");
    tick(1);
  }
  ServerSwitchManager::setSwitch(missed, true);
  DailyScreenManager::openScreen({}, DailyScreenManager::RetrieveResources);
  tick(1);
  EXPECT_TRUE(headless::findScreen("RetrieveResourcesPanel").child("Tabs/Gold").isOn());
}

TEST_F(InGame, WhoHasntLeftStillGetsBackToWhereTheyCameFromLast) {
  opens({31});
  // A string rather than a counter shows which callback ran, and also whether both did.
  std::string came;
  DailyScreenManager::openScreen([&] { came += "first"; });
  tick(1);
  DailyScreenManager::wayBackHere().leave();  // the player never comes back from there
  DailyScreenManager::openScreen([&] { came += "last"; });
  tick(1);
  // No leave() came before this back(), so it must not lead into the way that was left unfinished
  // above.
  wayFrom("DailyTaskMainPanel").back();
  press("DailyTaskMainPanel", "Btn_Quit");
  EXPECT_EQ(came, "last");
}

TEST_F(InGame, DialogsComeBackWithTheirScreenWhereTheWayHasLedThroughItOnceMore) {
  opens({31});
  const struct {
    std::string_view screen, dialog;
    void (*open)(Callback<> back);
    void (*openDialog)();
  } cases[] = {
      {"DailyTaskMainPanel", "DailyTaskCalendarPanel",
       [](Callback<> back) { DailyScreenManager::openScreen(back); },
       [] { DailyScreenManager::DailyTaskCalendarPanel.Open(); }},
      {"AnYanEquipMainPanel", "AnYanEquipResolvePanel",
       [](Callback<> back) { DarkFlameManager::openScreen(1, 0, 0, back); },
       [] { DarkFlameManager::openBreakDown(); }},
      {"DragonFireEquipPanel", "DragonFireEqSoulPanel",
       [](Callback<> back) { DragonFireEquipManager::openDragonFire(1, back); },
       [] { DragonFireEquipManager::DragonFireSoulPanel.Open(); }},
  };
  for (const auto& [screen, dialog, open, openDialog] : cases) {
    open({});
    tick(1);
    openDialog();
    tick(1);
    // The way starts at the dialog, not at the screen beneath it, yet it has to bring back both.
    const WayBack way = wayFrom(dialog);
    way.leave();
    open(way.back);
    tick(1);
    // The panel is open for its second visit now, and the dialog belongs to the first.
    EXPECT_FALSE(isOpen(dialog)) << dialog;
    press(screen, "Btn_Quit");
    tick(1);
    EXPECT_TRUE(isOpen(screen)) << screen;
    EXPECT_TRUE(isOpen(dialog)) << dialog;
    // Two steps back for the two things that are open, the dialog and its screen, before the next
    // case starts.
    for (int i = 0; i < 2; ++i) back();
    tick(1);
  }
}

}  // namespace
