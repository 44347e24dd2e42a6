/*
 * Checks the multiplied gains of timed activities and the tag that dungeon screens show for them.
 * The fixture tells two overlapping activities, and the tests move the time across their edges to
 * see which multiple counts. A press on the tag closes the dungeon screen and asks for the
 * activity's group; the hub opens only after the three answers the tests send, and quitting it
 * brings the dungeon screen back. The last tests cover dungeons that are still closed, a foreign
 * map and the callback of whoever opened the screen.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "headless/Clock.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/HoardManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/group/HoardManager.h"
#include "tests/Game.h"

namespace {

using namespace PromotionCenterManager;

constexpr int64_t start = 1'700'000'000, wings = 1, pets = 3;
int tagsShown = 0;

// A screen of dungeons, with a place for the tag that says that they give more.
constexpr Screen<int64_t> Dungeons{.path = "ui/TestedDungeons"};
// The smallest screen that can carry the tag. It closes itself when the tag is pressed, as the
// real dungeon screens do, so that the detour can be watched without their own content.
struct Tested final : PanelScript {
  void Show(int64_t kind) {
    showTag(child("PromotionTag"), kind, whileHere([this] { Close(); }), [] { ++tagsShown; });
  }
};
SCREEN(Dungeons, Tested)

struct DoubleGain : InGame {
  // Activity 3 runs from second 0 to 50 with twice the wings and three times the pets. Activity 4
  // runs inside it, from second 20 to 40, with five times the wings.
  DoubleGain() {
    at(start);
    opens({86});
    ServerSwitchManager::setSwitch(12, true);
    text("PromotionDuring_Times", "x{0}");
    tell({runs(3, 0, 50, {{wings, 2}, {pets, 3}}), runs(4, 20, 40, {{wings, 5}})});
  }
  // Both clocks have to move together, as code may read either the local clock or the server's
  // time.
  static void at(int64_t time) {
    headless::clock::set(double(time));
    timer::set_cur_ser_time(double(time));
  }
  using Times = List<Activity::MultiItemList::MultiType>;
  // The second list holds a 90 for pets as a decoy: the tests expect 3, so only the numbers of the
  // first list may count.
  static Activity runs(int64_t id, int64_t from, int64_t to, const Times& times) {
    return {
        .m_id = id,
        .m_type = 2,
        .m_teamType = 7,
        .m_describe = str("Activity ", id),
        .m_startTime = start + from,
        .m_endTime = start + to,
        .m_multiItemList = {{times}, {{{pets, 90}}}}};
  }
  void tell(const List<Activity>& all) { receive(msg::GS2U_sendActivityBaseList{0, all}); }
  bool tagShows(int64_t kind) {
    Dungeons.Open(kind);
    return sees("TestedDungeons", "PromotionDuringBtn");
  }
};

TEST_F(DoubleGain, IsThatOfTheLatestActivityThatRuns) {
  EXPECT_EQ(multipleOf(pets)->m_multiNum, 3);
  EXPECT_FALSE(multipleOf(2));
  // At second 20 the 5 of activity 4 replaces the 2 of activity 3, and at second 40, its very end
  // time, the 2 is back. An end time is thus no longer part of the run.
  for (auto [time, times] : {std::pair{0, 2}, {20, 5}, {40, 2}}) {
    at(start + time);
    EXPECT_EQ(multipleOf(wings)->m_multiNum, times) << time;
  }
  at(start + 50);
  EXPECT_FALSE(multipleOf(wings));
  // Scripts get a pair: whether the multiple holds now, and the number itself, which is still told
  // after the end.
  const Value told = callFeature("PromotionCenterManager.GetMultyNew", {pets});
  EXPECT_FALSE(told.list()[0].truth());
  EXPECT_EQ(told.list()[1], Value(3)) << "others may ask for it at any time";
}

TEST_F(DoubleGain, ATagLeadsToTheActivityAndBack) {
  EXPECT_FALSE(tagShows(2));
  EXPECT_TRUE(tagShows(pets));
  EXPECT_EQ(read("TestedDungeons", "PromotionDuringBtn/Btn"), "x3");
  press("TestedDungeons", "PromotionDuringBtn/Btn");
  EXPECT_FALSE(isOpen("TestedDungeons"));
  // The hub waits for these three answers. The two lists are empty, yet activity 3 stays known,
  // since a list for a single group takes nothing away.
  receive(msg::GS2U_sendTop_activityInfo{});
  receive(msg::GS2U_sendActivityBaseListEx{7});
  receive(msg::GS2U_sendActivityBaseList{7});
  EXPECT_EQ(read("PromotionNew_Task", "Name"), "Activity 3");
  press("PromotionCenterNewMainPanel", "Btn_Quit");
  EXPECT_EQ(tagsShown, 1);
}

TEST_F(DoubleGain, ShowsOnTheDungeonsThatGiveMore) {
  opens({125, 180});
  for (int64_t activity : {45, 58}) ServerSwitchManager::setSwitch(activity, true);
  const std::pair<std::string_view, void (*)()> screens[] = {
      {"PlotMainPanel", [] { DungeonWays::StoryPanel.Open(); }},
      {"LoversDungeonPanel", [] { CoupleTrialManager::CoupleTrialPanel.Open({}); }},
      {"TheOmenMainPanel", [] { BossHuntManager::openKind(BossHuntManager::DemonMaps); }},
      {"DwarfDungeonPanel", [] { HoardManager::openHoards(); }}};
  // The kinds 6, 9, 11 and 10 stand in the order of the screens above and get the multiples 2 to
  // 5, so a screen that asked for the wrong kind would show the wrong number.
  tell({runs(3, 0, 50, {{6, 2}, {9, 3}, {11, 4}, {10, 5}})});
  for (int64_t times = 2; const auto& [name, open] : screens) {
    open();
    receive(msg::GS2U_DungeonPreDepositsInfo{});
    tick();
    EXPECT_EQ(read(name, "PromotionDuringBtn/Btn"), str("x", times++));
    press(name, "PromotionDuringBtn/Btn");
    EXPECT_FALSE(isOpen(name));
    receive(msg::GS2U_sendTop_activityInfo{});
    receive(msg::GS2U_sendActivityBaseListEx{7});
    receive(msg::GS2U_sendActivityBaseList{7});
    press("PromotionCenterNewMainPanel", "Btn_Quit");
    // The way back opens the dungeon screen anew, so it gets its news and a tick again before the
    // check.
    receive(msg::GS2U_DungeonPreDepositsInfo{});
    tick();
    EXPECT_TRUE(isOpen(name)) << name;
    ScriptCallHost::TryCloseUIScene(name);
  }
}

TEST_F(DoubleGain, WhereItCantLeadYetThePlayerLearnsSo) {
  // The hoard is a known dungeon that this player hasn't reached, while no screen belongs to kind
  // 13. Each press gives a text of its own, in the order of the presses.
  constexpr int64_t dwarfs = 10, unknown = 13;
  PromotedDungeonsPanel.Open({dwarfs, unknown});
  tick();
  for (auto dungeons : {"Dungeons/0", "Dungeons/1"}) press("PromotionDoubleSelectPanel", dungeons);
  EXPECT_EQ(floatTexts(), "The dwarves' hoard opens at level 40.|This function isn't open yet.");
}

TEST_F(DoubleGain, TheTagGoesWithTheActivityAndLeadsNowhereFromAnotherMap) {
  EXPECT_TRUE(tagShows(pets));
  at(start + 50);
  EXPECT_FALSE(tagShows(pets));
  at(start);
  EXPECT_TRUE(tagShows(pets));
  text("DoubleActivityText2", "Not here");
  // No setting exists for map 5, which is logged. The tag still shows there, but a press only
  // floats the text and leaves the screen open.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5});
  tick();
  Dungeons.Open(pets);
  press("TestedDungeons", "PromotionDuringBtn/Btn");
  EXPECT_TRUE(isOpen("TestedDungeons"));
  EXPECT_EQ(floatTexts(), "Not here");
  EXPECT_TRUE(logged("no setting of map 5"));
}

TEST_F(DoubleGain, ATagKeepsWhereThePlayerCameFrom) {
  opens({125, 180});
  for (int64_t activity : {45, 58}) ServerSwitchManager::setSwitch(activity, true);
  tell({runs(3, 0, 50, {{6, 2}, {9, 3}, {11, 4}, {10, 5}})});
  // The callback belongs to whoever opened the hoards. It must neither run when the tag closes the
  // screen nor get lost on the way back, so exactly one call is expected after the real close.
  int64_t quits = 0;
  HoardManager::openHoards([&] { ++quits; });
  receive(msg::GS2U_DungeonPreDepositsInfo{});
  tick();
  press("DwarfDungeonPanel", "PromotionDuringBtn/Btn");
  receive(msg::GS2U_sendTop_activityInfo{});
  receive(msg::GS2U_sendActivityBaseListEx{7});
  receive(msg::GS2U_sendActivityBaseList{7});
  press("PromotionCenterNewMainPanel", "Btn_Quit");
  receive(msg::GS2U_DungeonPreDepositsInfo{});
  tick();
  press("GroupCopyMainPanel", "Btn_Close");
  EXPECT_EQ(quits, 1);
}

}  // namespace
