/*
 * Checks the main screen as a player meets it: the menu with its foldable groups, the strip beside
 * it, places on the map, new functions with their guides, messages and hints. The tests feed it
 * server messages and script calls and read the headless screens. The menu looks for changes from
 * time to time, which is why offers and pick let a second pass first. The tables that a test needs
 * from the start are given before enter opens the menu.
 */
#include "shared/menu/MainMenuManager.h"

#include "core/timer.h"
#include "headless/GameStates.h"
#include "headless/MapTriggers.h"
#include "host/GameStates.h"
#include "host/HostGuideManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MapSpot.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/menu/SpotButtonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

int64_t left = 0;
const MainMenuEntry trial{
    {.name = "TrialBtn",
     .gate = {9101},
     .area = MainMenuEntry::dungeons,
     .red = [] { return true; },
     .press = [] {}}};

bool isSwitchedOn = false;
const MainMenuEntry fair{
    {.name = "FairBtn", .gate = {9102}, .shows = [] { return isSwitchedOn; }, .press = [] {}}};

// Writes each call into the shared log, so a test can compare the order of arriving, pressing and
// leaving in one string.
const MapSpot gate{
    {.kind = 77,
     .press = [] { fakeFeatures::asked += "pressed\n"; },
     .stands = [](bool isThere) { fakeFeatures::asked += isThere ? "there\n" : "gone\n"; }}};

const StrengthHint polish{{.group = 24, .causes = {{904, [] { return ItemBags::countOf(901) > 0; }}}}};

struct MainScreen : Game {
  MainScreen() {
    // The log and left outlive a test, so they start empty here. The test that relies on
    // isSwitchedOn sets that one itself.
    fakeFeatures::forget();
    left = 0;
  }
  void enter() {
    GameStates::LoggedIn();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 20});
    MainMenuManager::showPanel();
  }
  // Whether the strip has that button, after a second, by which it has looked for changes.
  bool offers(std::string_view button) {
    tick(1);
    return sees(strip, button);
  }
  void pick(std::string_view button) {
    tick(1);
    press(strip, button);
  }
  static constexpr const char *menu = "NewMainMenuPanel", *strip = "MainMenuPanelDy";
};

TEST_F(MainScreen, FoldsItsGroups) {
  table("Openaction", "ID Name photoy\n9101 Trial 1\n");
  enter();
  EXPECT_FALSE(sees(menu, "FBBtn"));
  receive(msg::GS2U_openFunction{.m_funcID = 9101});
  tick();
  EXPECT_TRUE(sees(menu, "Trial"));
  EXPECT_TRUE(GuideManager::functionsToShow().empty()) << "it has shown";

  // The callback is what folding the group leads back to. It runs once, and a new showPanel or
  // another screen drops it, as the later steps show.
  MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldDungeons, Callback<>([] { ++left; }));
  press(menu, "FBBtn");
  EXPECT_FALSE(sees(menu, "Trial"));
  EXPECT_EQ(left, 1);
  MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldAll);
  EXPECT_TRUE(sees(menu, "Trial"));

  MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldDungeons, Callback<>([] { ++left; }));
  MainMenuManager::showPanel();  // as the player comes to another map
  press(menu, "FBBtn");
  EXPECT_EQ(left, 1) << "whence the player came is long past";

  MainMenuManager::panel.tell(&MainMenuManager::Panel::unfoldDungeons, Callback<>([] { ++left; }));
  ItemWayManager::show(1);
  tick(1);
  press("GainWayPanel", "Btn_Quit");
  tick();
  press(menu, "FBBtn");
  EXPECT_EQ(left, 1) << "they have done something else since";
}

TEST_F(MainScreen, LightsTheBottomBar) {
  text("MainMenu_Less", "Less");
  enter();
  auto isLit = [] { return headless::show().find("[Less] (!)") != std::string::npos; };
  EXPECT_FALSE(isLit());
  // NoSuchBtn stays red to the end but belongs to no button, so it can't light the bar; the bar
  // goes dark once GuildBtn is off.
  for (auto button : {"GuildBtn", "PetBtn", "NoSuchBtn"}) MainMenuDotManager::setBottomRed(button, true);
  MainMenuDotManager::setBottomRed("PetBtn", false);
  tick(1);
  EXPECT_TRUE(isLit());
  MainMenuDotManager::setBottomRed("GuildBtn", false);
  tick(1);
  EXPECT_FALSE(isLit());
}

TEST_F(MainScreen, ShowsWhatBelongsToTheMap) {
  // MapAi picks the row of MapAISetting: map 5 goes by row 70, map 6 by row 6.
  table("Mapsetting", "ID MapAi MapAi1_Type\n5 70 0\n6 6 0\n");
  table("MapAISetting", "ID Type AreaShow7 AreaShow9\n70 0 4 0\n6 0 3 1\n");
  enter();
  EXPECT_TRUE(isOpen("PlayerHeadPanel"));
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5});
  tick();
  EXPECT_FALSE(isOpen("PlayerHeadPanel"));
  EXPECT_TRUE(isOpen("BattleScenceTeamPanel"));
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 6});
  tick();
  EXPECT_TRUE(isOpen("PlayerHeadPanel"));
  EXPECT_FALSE(isOpen("BattleScenceTeamPanel")) << "there everybody fights alone";
}

TEST_F(MainScreen, OffersWhatThePlaceOnTheMapHas) {
  text("MainMenu_Trigger", "Here");
  table("Mapsetting", "ID MapAi\n5 0\n");
  enter();
  headless::standAt(26);
  EXPECT_FALSE(offers("Here")) << "couples have no place yet";
  headless::standAt(77);
  pick("Here");
  headless::walkOn();
  EXPECT_FALSE(offers("Here"));
  EXPECT_EQ(fakeFeatures::asked, "there\npressed\ngone\n");

  headless::standAt(77);
  // The player hasn't walked on this time, so the change of map itself has to tell the spot that
  // it is gone.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5});
  EXPECT_FALSE(offers("Here")) << "it is on another map";
  EXPECT_EQ(fakeFeatures::asked, "there\npressed\ngone\nthere\ngone\n");
}

TEST_F(MainScreen, MissesNothingWhileSomebodySpeaks) {
  text("MainMenu_Trigger", "Here");
  text("PlayerHeadPanel_PkMode", "Mode {0}");
  table("Openaction", "ID Name photoy\n9101 Trial 0\n");
  table("Guide", "ID trigger trigger_openfun last_ID\n900 4 9101 901\n");
  table("Mapsetting", "ID MapAi\n5 0\n");
  enter();
  auto speaks = [this] {
    NpcDialoguePanel.Open({.text = "Hm.", .atOnce = true});
    tick();
    EXPECT_FALSE(isOpen(menu));
  };
  speaks();
  // Function, spot and mode change while the menu is closed, and all three have to show once back
  // ends the speech.
  receive(msg::GS2U_openFunction{.m_funcID = 9101});
  headless::standAt(77);
  // The mode comes as a double, yet the label has to read Mode 2.
  callFeature("MainMenuManager.ChangePlayerPKMMode", {2.0});
  tick(1);
  EXPECT_FALSE(GuideManager::isGuiding()) << "its button can't be seen yet";
  back();
  EXPECT_TRUE(offers("Here"));
  EXPECT_TRUE(sees(menu, "Trial"));
  EXPECT_EQ(read("PlayerHeadPanel", "PkMode"), "Mode 2");
  EXPECT_EQ(HostGuideManager::GetGuideId(), 901);

  // Folds the bottom row, which has to stay folded through the speech and the change of map until
  // the second press.
  press(menu, "SwitchBtn");
  speaks();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5});
  tick();
  EXPECT_TRUE(isOpen(menu)) << "they stay behind";
  EXPECT_FALSE(sees(menu, "Bottom/0")) << "as it was left";
  press(menu, "SwitchBtn");
  EXPECT_TRUE(sees(menu, "Bottom/0"));
  EXPECT_EQ(read("PlayerHeadPanel", "PkMode"), "Mode 2");
}

TEST_F(MainScreen, TheGuidesOfNewFunctionsWaitUntilTheyCanBeFollowed) {
  table("Openaction", "ID Name photoy\n9101 Trial 1\n9102 Fair 1\n");
  table("Guide", "ID trigger trigger_openfun last_ID\n900 4 9101 901\n910 4 9102 911\n");
  table("Mapsetting", "ID MapAi\n4 1\n5 999\n6 999\n");
  enter();
  auto shown = [this] {
    tick(1);
    return HostGuideManager::GetGuideId();
  };
  auto goTo = [this](int64_t map, bool isBack = false) {
    headless::scene().reconnected = isBack;
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick();
  };
  isSwitchedOn = false;
  DungeonWays::openExperience();  // a screen beside the menu, which covers nothing
  CommonNotice::askToConfirm("Sure?", [] {});
  // The fair's function opens first, but its entry isn't shown while isSwitchedOn is false, so its
  // guide 911 must not hold up 901 behind it.
  for (int64_t function : {9102, 9101}) receive(msg::GS2U_openFunction{.m_funcID = function});
  EXPECT_EQ(shown(), 0) << "there is a question";
  back();
  EXPECT_EQ(shown(), 901) << "the fair has no button yet";
  callFeature("GuideManager.CheckFinishTask", {900});  // its first step, of which some engines tell, too
  goTo(4);
  EXPECT_EQ(shown(), 0) << "there is a fight";
  goTo(5);
  EXPECT_EQ(shown(), 901) << "nobody has followed it to its end";
  for (int twice : {1, 2}) {
    // A reconnect enters the same map once more, and the guide has to start again. This may happen
    // repeatedly, so a single replay isn't enough.
    goTo(5, true);
    EXPECT_EQ(shown(), 901) << "the connection was lost, time " << twice;
  }
  // The press ends the guide for good: the next map no longer brings it back, and 911 gets its
  // turn once the fair has a button.
  press("GuidePanel", "Btn_Next");
  goTo(6);
  EXPECT_EQ(shown(), 0);
  isSwitchedOn = true;
  EXPECT_EQ(shown(), 911);
}

TEST_F(MainScreen, WhatComesWithANewFunctionShowsAheadOfItsGuide) {
  table("Openaction", "ID Name photoy\n9101 Trial 1\n");
  table("Guide", "ID trigger trigger_openfun last_ID\n900 4 9101 901\n910 1 0 911\n");
  table("Task", "ID guide_finishtask\n1 910\n");
  enter();
  const auto popup = [](auto name) {
    PopupManager::openInTurn(
        [=] { PopupManager::makeOthersWaitBehind(ScriptCallHost::TryOpenUIScene(name, 100)); });
  };
  for (auto name : {"First", "Second"}) popup(name);
  receive(msg::GS2U_openFunction{.m_funcID = 9101});
  callFeature("TaskManager.TaskCompleteMsgCall", {1, false});
  CommonUI::openLevelUp(20);
  std::string order;
  // Two hundred frames of 0.1 seconds make 20 seconds, time for the screens to take their turns.
  for (int frame = 0; frame < 200; ++frame) {
    tick(0.1);
    for (std::string name : {"First", "Second", "LevelUpShowPanel", "GuidePanel"}) {
      // A screen can stay open for several frames, so one that already ends the list isn't written
      // again.
      if (!isOpen(name) || order.ends_with(name + " ")) continue;
      order += name + " ";
      // LevelUpShowPanel is left to go by itself, while the others are closed as a player would do
      // it.
      if (name != "LevelUpShowPanel") ScriptCallHost::TryCloseUIScene(name);
    }
  }
  // The level-up was asked for last but goes ahead of Second, and the guide waits until the popups
  // are through.
  EXPECT_EQ(order, "First LevelUpShowPanel Second GuidePanel ");
}

TEST_F(MainScreen, TheGuideOfAFinishedTaskHasAnotherTurnWhereItsMapCloses) {
  table("Guide", "ID trigger trigger_openfun last_ID\n910 1 0 911\n");
  table("Task", "ID guide_finishtask\n1 910\n");
  table("Mapsetting", "ID MapAi\n5 999\n6 999\n");
  enter();
  callFeature("TaskManager.TaskCompleteMsgCall", {1, false});
  tick(1);
  // Entering map 5 brings the guide back, entering map 6 doesn't: unlike the guide of a new
  // function above, it has one repeat and no more.
  for (auto [map, guide] : {std::pair(5, 911), {6, 0}}) {
    EXPECT_EQ(HostGuideManager::GetGuideId(), 911);
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    for (int twice : {1, 2}) tick(twice);
    EXPECT_EQ(HostGuideManager::GetGuideId(), guide) << map;
  }
}

TEST_F(MainScreen, LeadsFromAGateToItsDungeonAndBack) {
  enter();
  ItemWayManager::show(1);
  tick();
  headless::standAt(1);
  SpotButtonManager::pressSpotButton();
  tick();
  // The dialogue covers the dungeon's screen, so the first back uncovers that one and only the
  // second leads to the list of ways.
  NpcDialoguePanel.Open({});
  tick();
  back();
  EXPECT_TRUE(isOpen("PlotMainPanel"));
  EXPECT_FALSE(isOpen("GainWayPanel"));
  back();
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(MainScreen, KeepsMessages) {
  text("GameMsgPanel_Title", "Messages");
  enter();
  // Type 9 only floats by, while type 1 is kept and gives the strip its button until the list is
  // cleared.
  receive(msg::GS2U_MessageNotify{
      {{.m_type = 9, .m_message = "Rain"}, {.m_type = 1, .m_time = 1700000000, .m_message = "A gift"}}});
  EXPECT_EQ(floatTexts(), "Rain");
  pick("Messages");
  EXPECT_EQ(column("GameMsgPanel", "Messages", "Text"), "A gift");
  press("GameMsgPanel", "Btn_Clear");
  EXPECT_FALSE(offers("Messages"));
}

TEST_F(MainScreen, AnnouncesWhatOpensNext) {
  text("MainMenu_Next", "Next: {0}");
  text("MainMenu_NextLevel", "At level {0}");
  text("MainMenu_NextWorldLevel", "At world level {0}");
  // At level 20 the next one is Wings at 22: Far at 21 is kept out by its Limit, Old gets opened,
  // and Fair's 20 is already reached. Runes and Arena share level 30, where First 1 goes before 2.
  // Isle then waits for world level 40 and Relics for a day.
  table(
      "Openaction",
      "ID Name level WorldLevel Day\n1 Arena 30 0 0\n2 Wings 22 0 0\n3 Runes 30 0 0\n4 Old 1 0 0\n"
      "5 Far 21 0 0\n6 Fair 20 0 0\n7 Isle 10 40 0\n8 Relics 0 0 90000\n");
  table(
      "FunctionOpen",
      "ID First ChangeRole Limit\n1 2 -1 []\n2 3 -1 []\n3 1 -1 []\n4 0 -1 []\n5 0 -1 [[1,1,99999,0]]\n"
      "6 0 -1 []\n7 0 -1 []\n8 0 -1 []\n");
  table("FunForeStandard", "ID LevelStandard\n20 5\n");
  enter();
  opens({4});
  NextFunctionManager::updateNotices(true);
  pick("Next: Wings");
  tick();
  EXPECT_EQ(read("FunOpenAdvanceNoticePanel", "When"), "At level 22");
  // The notice is open, so it has to move on to the next function by itself.
  opens({2});
  EXPECT_EQ(read("FunOpenAdvanceNoticePanel", "When"), "At level 30");
  press("FunOpenAdvanceNoticePanel", "Btn_Quit");
  EXPECT_TRUE(offers("Next: Runes")) << "of two at one level, the first of the table's order";
  pick("Next: Runes");
  tick();
  opens({1, 3});
  EXPECT_EQ(read("FunOpenAdvanceNoticePanel", "When"), "At world level 40") << "their own level suffices";
  text("MainMenu_NextDay", "In {0}");
  opens({7});
  EXPECT_TRUE(read("FunOpenAdvanceNoticePanel", "When").starts_with("In "));
  opens({8});
  EXPECT_TRUE(sees("FunOpenAdvanceNoticePanel", "None")) << "nobody knows what the fair waits for";
  press("FunOpenAdvanceNoticePanel", "Btn_Quit");

  text("AutoExport851", "{0}d");
  text("AutoExport852", "{0}h");
  text("AutoExport1291", "{0}min");
  using NextFunctionManager::timeLeftText;
  // 90000 seconds are 86400 + 3600, one day and one hour. 3601 is more than an hour and rounds up
  // to 2h, exactly 3600 still counts in minutes, and 0 gives an empty text.
  EXPECT_EQ(
      timeLeftText(90000) + " " + timeLeftText(3601) + " " + timeLeftText(3600) + timeLeftText(0),
      "1d1h 2h 60min");
}

TEST_F(MainScreen, TellsWhatWouldMakeThePlayerStronger) {
  table("FastStronger", "ID Jump String\n32 0 Daily\n34 0 Weekly\n");
  text("Daily", "Do it daily");
  text("MainMenu_Stronger", "Stronger");
  enter();
  // With a second argument the caller itself tells whether the hint is due, instead of causes
  // being asked.
  StrengthenManager::checkGroup(12, true);
  EXPECT_FALSE(offers("Stronger")) << "its function is locked";
  opens({156, 194});
  StrengthenManager::checkGroup(12, true);
  StrengthenManager::checkGroup(14, false);
  EXPECT_TRUE(offers("Effect")) << "on a new map it draws the eye";
  pick("Stronger");
  EXPECT_FALSE(offers("Effect"));
  EXPECT_EQ(column("StrengthenMainPanel", "Hints", "Text"), "Do it daily");
  tick(1);
  EXPECT_TRUE(StrengthenManager::isShowing()) << "asking all groups leaves what callers told";
  StrengthenManager::checkGroup(12, false);
  EXPECT_FALSE(offers("Stronger"));
}

TEST_F(MainScreen, HintsAtWhatHasJustComeIntoTheBag) {
  table("Item", "ID Name BagType\n901 Wax 1\n");
  table("FastStronger", "ID Jump String\n904 0 Polish\n");
  text("MainMenu_Stronger", "Stronger");
  enter();
  tick(2);
  // No checkGroup follows: the bag message alone has to make the manager ask about item 901.
  receive(msg::GS2U_item_bag_change{1, 50, 0, {{1, 901, 1}}, {}});
  tick(2);
  EXPECT_TRUE(offers("Stronger"));
  receive(msg::GS2U_item_bag_change{1, 50, 0, {}, {1}});
  tick(2);
  EXPECT_FALSE(offers("Stronger"));
}

}  // namespace
