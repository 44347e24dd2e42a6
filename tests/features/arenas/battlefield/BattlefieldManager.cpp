/*
 * Checks the battlefield from its main screen to its result, with server messages fed in by hand
 * and the clock set or ticked forward. The fixture starts an hour before the evening's opening
 * with a player who is in no guild; tests that need one call join first. Sent requests, notices
 * and float texts collect until they are read, so a check also speaks about what happened since
 * the last reading. Battle data reach the side panel in several messages, and the tests mix their
 * order with map changes and lost connections.
 */
#include "features/arenas/battlefield/BattlefieldManager.h"

#include "config/ServerValueKind.h"
#include "core/timer.h"
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "host/UIManager.h"
#include "schema/BattlefieldManager.h"
#include "schema/DungeonManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/TimedActivity.h"
#include "shared/items/ItemWayManager.h"
#include "shared/ways/FindWayManager.h"
#include "tests/coverAndDetour.h"
#include "tests/features/guild/InGuild.h"

using namespace BattlefieldManager;

namespace {

// The first three are battlefields; plain is the one with PkType 1 and the one that asks for a
// guild below. The last is the map where the battle is taught.
constexpr int64_t plain = 1310000, moor = 1310001, swamp = 1310004, taught = 2910003;
// 20 * 3600 is 72000, the TimeStart of row 78 in FunctionFore, and weekday 3 is in both of its
// lists of days.
constexpr double midnight = 1'700'006'400, evening = midnight + 20 * 3600;  // a Wednesday

struct Battlefield : InGuild {
  Battlefield() {
    table(
        "Mapsetting",
        "ID MapAi MapAi1_Type Type PkType Name\n2000000 999 0 0 0 City\n1310000 103 0 1 1 Plain\n"
        "1310001 103 0 1 0 Moor\n1310004 103 0 1 0 Swamp\n2910003 1 8 1 0 School\n2110001 107 0 1 0 Ground");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n78 1 72000 73800 [1,3,5] [2,3,6]");
    table("globalSetupText", "ID Param2\nBattlefield_Announce_time [[600,300]]");
    table("NoticeChannel", "ID Index channel\n1 Battlefield_Start_Text1 [[2]]");
    table("MonsterBase", "ID Name\n9 Demon\n10 Dragon\n1305007 Lord");
    table(
        "Item",
        "ID Name\n1501 Axe\n1503 Bow\n1504 Cap\n1011 Gem\n1001 Coin\n1605 Oil\n31 Tea\n88 Key\n1030 Fame");
    table("Openaction", "ID Name\n78 Battlefield");
    table("ErrorMessage", "ID ErrorString\n5 busy\n103029 full");
    // Row 1 holds the tasks and their rewards, the others one battlefield each. ArenaRanking is
    // the span of places a map is recommended for: 1 to 50 for Plain, 51 to 900 for Moor, and none
    // for Swamp, which takes everybody.
    table(
        "RealmsBattlefield",
        "ID ArenaRanking LimitDesc OrderReward ShowEquip ShowItemNew TaskPerson TaskGuild EveryDayNew "
        "EveryDayCoinNew\n"
        "1 [] - [[0,0,3]] [] [] [[2,1,5],[3,2,4],[5,1,9],[7,2,1]] [[31,3,6]] "
        "[[1,7,0,88,0,8],[3,7,0,31,0,2]] [[3,7,1,600]]\n"
        "1310000 [[1,50]] best [[0,0,3]] [[3,0,501,1,1],[2,0,502,1,1],[3,0,503,1,1],[3,0,504,1,1]] "
        "[[3,0,11],[3,0,605]] [] [] [] []\n"
        "1310001 [[51,900]] good [[0,0,3]] [] [] [] [] [] []\n"
        "1310004 [] - [[0,0,3]] [] [] [] [] [] []");
    logIn();
    opens({78});
    at(evening - 3600);
  }
  // Moves the host's clock and the server's time together; if just one were set, countdowns and
  // times of day would disagree.
  void at(double time) {
    headless::clock::set(time);
    timer::set_cur_ser_time(time);
    tick();
  }
  // Doesn't tick, so a test can send further messages before the next frame.
  void state(int64_t state, double opens = evening) {
    receive(msg::GS2U_BattlefieldState{.m_state = state, .m_openTime = int64_t(opens)});
  }
  // The maps come out of order, and 7 has no row in RealmsBattlefield, so the screen has to sort
  // and to skip. The last two numbers are the places taken and the places there are: Moor is full
  // with 5 of 5, while 0 for Swamp sets no limit.
  msg::GS2U_BattlefieldPanelInfo maps(int64_t rank, int64_t boundTo = 0) {
    return {
        .m_mapInfoList = {{swamp, 1, 0}, {.m_mapDataID = 7}, {plain, 3, 5}, {moor, 5, 5}},
        .m_arenaRanking = rank,
        .m_enterMapDataID = boundTo};
  }
  // Answers the request and clears what was sent, so that a test counts from the open screen on.
  // Maps given here stay in place until another message brings new ones.
  void open(const msg::GS2U_BattlefieldPanelInfo& maps, int64_t chosen = 0, Callback<> back = {}) {
    openScreen(back, chosen);
    receive(maps);
    tick();
    headless::net::sentRecords().clear();
  }
  static bool shows(std::string_view text) { return headless::show().find(text) != std::string::npos; }
  // Takes the announcements out as it reads them, so a second call returns just what is new. Each
  // notice or sound ends with a semicolon, which lets a test count them; other kinds are dropped.
  static std::string notices() {
    std::string all;
    for (const auto& asked : std::exchange(headless::announcements(), {}))
      if (asked.kind == headless::HostAnnouncement::twoSideText ||
          asked.kind == headless::HostAnnouncement::sound)
        all += asked.text + ";";
    return all;
  }
  std::string map() { return read(main, "Map/Name"); }
  void start() { press(main, "Btn_Start"); }

  static constexpr std::string_view main = "BattlefieldMainPanel";
};

TEST_F(Battlefield, OpensFromTheCityOnceTheMapsAreTold) {
  int returned = 0;
  const Callback<> back = [&] { ++returned; };
  // On the teaching map the request is refused at once, and the way back runs at once too, so the
  // caller isn't left without a screen. The exchange sets the counter back for the second part.
  enter(taught);
  openScreen(back);
  EXPECT_EQ(floatTexts(), "Go to the main city for this.");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(std::exchange(returned, 0), 1);
  enter(city);
  openScreen(back);
  sent<msg::U2GS_BattlefieldPanelInfo>();
  EXPECT_FALSE(isOpen(main));
  receive(maps(0));
  tick();
  press(main, "Btn_Quit");
  EXPECT_EQ(returned, 1);
  // Unasked maps open the screen here as well, but the callback was used up by the first quit and
  // must not run again.
  receive(maps(0));  // the server sends this after a refused entry
  tick();
  press(main, "Btn_Quit");
  EXPECT_EQ(returned, 1) << "the way back is gone once";
  openScreen(back);
  // The player leaves between request and answer, so the maps that come now open nothing.
  enter(taught);
  receive(maps(0));
  tick();
  EXPECT_FALSE(isOpen(main)) << "the player is elsewhere by now";
}

// The order of precedence is: the map asked for, then the one the player is bound to, then the one
// recommended for their place. 50 gives Plain and 51 gives Moor, the two sides of the border; 0
// means no place and leaves Swamp.
TEST_F(Battlefield, RecommendsAMapButKeepsToTheOneThatBindsOrWasAskedFor) {
  open(maps(50));
  EXPECT_EQ(map(), "Plain");
  EXPECT_EQ(column(main, "Maps", "Name"), "Plain|Moor|Swamp");
  open(maps(51));
  EXPECT_EQ(map(), "Moor");
  open(maps(0));
  EXPECT_EQ(map(), "Swamp") << "without a place, only what takes everybody";
  open(maps(50, moor));
  EXPECT_EQ(map(), "Moor");
  // The player is bound to Moor but asked for Swamp, so Swamp is shown, and later news must not
  // move the choice. Starting there is refused without troubling the server.
  open(maps(50, moor), swamp);
  receive(maps(50, moor));  // news after a refused entry
  tick();
  EXPECT_EQ(map(), "Swamp");
  start();
  EXPECT_EQ(floatTexts(), "You fight on another battlefield today.");
  EXPECT_TRUE(sentNothing());

  press(main, "Btn_Quit");
  // This refusal asks for the maps again, and the answer opens the screen although the player had
  // closed it.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 144226, .m_mapDataID = swamp});
  sent<msg::U2GS_BattlefieldPanelInfo>();
  receive(maps(50, moor));
  tick();
  EXPECT_TRUE(isOpen(main)) << "to choose anew";

  open(maps(50));
  // Maps are counted from 0 in the sorted list, so 2 is Swamp. Repeated news keep the player's
  // choice; a binding that is new overrides it.
  press(main, "Maps/2");
  receive(maps(50));
  tick();
  EXPECT_EQ(map(), "Swamp");
  receive(maps(50, moor));  // the player is bound to another map now
  tick();
  EXPECT_EQ(map(), "Moor");

  open(maps(50));
  // With Plain and Moor gone from the list, keeping the choice or the recommendation for place 50
  // would point at a map that isn't there.
  receive(msg::GS2U_BattlefieldPanelInfo{.m_mapInfoList = {{swamp}}, .m_arenaRanking = 50});
  tick();
  EXPECT_EQ(map(), "Swamp") << "the chosen one isn't offered any more";
}

// Swamp is chosen by hand while place 50 recommends Plain, so finding Swamp after the detour shows
// that the choice was kept and not worked out anew. The callback waits until the main screen
// itself is closed.
TEST_F(Battlefield, ADetourForCoinsLeadsBackToTheChosenMap) {
  table("Jump", "ID OpenAction\n7 131");
  opens({131});
  int returned = 0;
  open(maps(50), 0, [&] { ++returned; });
  press(main, "Maps/2");
  press(main, "ComUI_currencyBar_RawImg4/addBtn");
  tick();
  ItemWayManager::go({.jumpId = 7});
  tick(1);
  EXPECT_FALSE(isOpen(main));
  headless::net::sentRecords().clear();
  press("SyntheticMainPanel", "Btn_Quit");
  // The maps may have changed during the detour, so they are asked for again before the screen
  // returns.
  sent<msg::U2GS_BattlefieldPanelInfo>();
  receive(maps(50));
  tick();
  EXPECT_EQ(map(), "Swamp");
  EXPECT_EQ(returned, 0);
  press(main, "Btn_Quit");
  EXPECT_EQ(returned, 1);
}

// Travelling to a place on a battlefield can't start walking at once: it opens the main screen
// with that map chosen, Moor instead of the recommended Plain, and an arrow on the start button.
TEST_F(Battlefield, AWayToAPlaceThereLeadsOverItsScreen) {
  auto pointsTheWay = [this] {
    tick();
    return headless::findScreen(main).child("Map/Btn_Start").hasChild("FindWayManager_GuideArrow");
  };
  auto travel = [this] {
    FindWayManager::travelTo({.mapId = moor, .x = 30, .z = 4}, true);
    sent<msg::U2GS_BattlefieldPanelInfo>();
    receive(maps(50));
  };
  travel();
  EXPECT_TRUE(pointsTheWay());
  EXPECT_EQ(map(), "Moor");
  press(main, "Maps/2");
  EXPECT_FALSE(pointsTheWay());
  // Choosing another map has dropped the journey, so coming back to Moor doesn't bring the arrow
  // back.
  press(main, "Maps/1");
  EXPECT_FALSE(pointsTheWay()) << "they go elsewhere now";
  press(main, "Btn_Quit");
  travel();
  EXPECT_TRUE(pointsTheWay());
  // Old requests are cleared, so the walk to x 30 and z 4 must have been asked for on entering
  // Moor.
  headless::scene().hostRequests.clear();
  enter(moor);
  EXPECT_TRUE(contains(headless::scene().hostRequests, "MoveTo 30.0 4.0"));
}

// Items come from ShowEquip first and ShowItemNew after it, and rows must begin with 3, which is
// what OrderReward gives. Equipment 501, 503 and 504 become items 1501, 1503 and 1504; 502 begins
// with 2 and is passed over. Gem takes the fourth place, and Oil no longer fits.
TEST_F(Battlefield, ShowsFourRewardsEquipmentFirst) {
  open(maps(50));
  EXPECT_TRUE(shows("Rewards: [Axe]  [Bow]  [Cap]  [Gem]\n")) << headless::show();
}

TEST_F(Battlefield, WhoComesTooEarlyReadsWhenItIsFirst) {
  join();
  state(0);
  // 301 seconds before the opening is one second too early to enter straight away, so a notice
  // comes first; its button still sends the request.
  at(evening - 301);
  open(maps(0));
  start();
  tick();
  EXPECT_TRUE(sentNothing());
  press("BattlefieldNotice", "Btn_Go");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, swamp);
  // Without an answer the first request would still be pending and would hold back the next one.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = swamp});
  // At exactly 300 seconds the notice is left out. The second press meets a request on its way and
  // sends nothing.
  at(evening - 300);
  start();
  start();
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, swamp);
  EXPECT_TRUE(sentNothing());
}

// During the battle a start first asks the server whether the player has finished there, and the
// answer decides what comes next: a question to the player, a notice or a refusal.
TEST_F(Battlefield, WhileItRunsTheServerIsAskedAndThenThePlayer) {
  join();
  state(1);
  open(maps(0));
  start();
  start();
  EXPECT_EQ(sent<msg::U2GS_BattlefieldResult>().m_mapDataID, swamp);
  EXPECT_TRUE(sentNothing());
  // Another map is chosen while the answer is under way. The entry must still go to Swamp, the map
  // the question was about.
  press(main, "Maps/0");
  receive(msg::GS2U_BattlefieldResult{.m_isFinish = false});
  tick();
  EXPECT_TRUE(sentNothing());
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, swamp);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = swamp});

  // The player is bound to Moor, which is full with 5 of 5. Being bound, they get through all the
  // same, with a notice that nothing is left to do.
  open(maps(60, moor));
  start();
  sent<msg::U2GS_BattlefieldResult>();
  receive(msg::GS2U_BattlefieldResult{.m_isFinish = true});
  tick();
  EXPECT_TRUE(isOpen("BattlefieldNotice")) << "there is nothing left to do";
  press("BattlefieldNotice", "Btn_Go");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, moor) << "whoever fell out may come back";

  // Place 60 recommends Moor again, but now nothing binds the player, so the full map turns them
  // away. The text busy is left over from the refusal with code 5 further up, as float texts add
  // up until they are read.
  open(maps(60));
  start();
  sent<msg::U2GS_BattlefieldResult>();
  receive(msg::GS2U_BattlefieldResult{});
  EXPECT_EQ(floatTexts(), "busy|Your guild has no place left there.") << "five of five";
  EXPECT_TRUE(sentNothing());
}

TEST_F(Battlefield, WithoutAGuildThereIsNoWayToWhereAllFightAll) {
  // The opening is 100 seconds away from the fixture's time, so it isn't the early notice that
  // stops the player. Place 7 recommends Plain, and there the missing guild does.
  state(0, evening - 3500);
  open(maps(7));
  start();
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "To the guilds");
  tick();
  EXPECT_FALSE(isOpen(main));
}

// The rows come as tasks 2, 7, 5 and 3: 5 of 5 and 1 of 1 are ready and stand on top, so row 1 is
// task 7.
TEST_F(Battlefield, TasksAreReadyOnceAndOnlyForWhoMayTakeThem) {
  receive(msg::GS2U_BattlefieldPlayerTaskInfo{
      .m_progressList = {{2, 5}, {3, 1}, {7, 1}}, .m_finishList = {3, 5}});
  open(maps(0));
  press(main, "Btn_Task");
  tick();
  constexpr std::string_view panel = "BattlefieldTaskPanel";
  EXPECT_EQ(
      column(panel, "Own/List", "Progress"),
      "<color=#039A0A>(5/5)</color>|<color=#039A0A>(1/1)</color>|"
      "<color=#C32E03>(0/9)</color>|<color=#039A0A>(1/4)</color>");
  press(panel, "Own/List/1/Btn_Claim");
  // Nothing has been answered yet, so the second press is swallowed. The refusal that follows
  // frees the button again.
  press(panel, "Own/List/1/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldTaskFinish>().m_taskID, 7);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_BattlefieldTaskFinish{.m_errorCode = 5, .m_taskID = 7});
  EXPECT_EQ(floatTexts(), "busy");
  press(panel, "Own/List/1/Btn_Claim");
  sent<msg::U2GS_BattlefieldTaskFinish>();
  receive(msg::GS2U_BattlefieldTaskFinish{.m_taskID = 7});
  // Sorting at once would move the row away under the player's finger; the claimed task keeps its
  // place while the panel is open.
  EXPECT_TRUE(sees(panel, "Own/List/1/Claimed")) << "it stays there until the player comes again";
  tick(1);
  // Task 7 has two rows in EveryDayNew, and the one that begins with 3 counts: Tea x2 and not Key
  // x8. Coin 1 is shown as item 1001.
  EXPECT_TRUE(shows("[Tea x2]") && shows("[Coin x600]")) << headless::show();
}

// The colours are read before and after the switch and compared with each other, so the test holds
// whatever colours the screen uses.
TEST_F(Battlefield, TheLabelOfTheChosenTabHasAColourOfItsOwn) {
  open(maps(0));
  press(main, "Btn_Task");
  tick();
  const Node tabs = headless::findScreen("BattlefieldTaskPanel").child("Tabs");
  const auto colourOf = [tabs](std::string_view tab) { return headless::widget(tabs.child(tab)).color; };
  const Color chosen = colourOf("btn_1/Text"), other = colourOf("btn_2/Text");
  EXPECT_NE(chosen, other);
  press("BattlefieldTaskPanel", "Tabs/btn_2");
  EXPECT_EQ(colourOf("btn_1/Text"), other);
  EXPECT_EQ(colourOf("btn_2/Text"), chosen);
}

TEST_F(Battlefield, OnlyMembersHaveTheGuildsTasks) {
  // Waits a second first, as the mark is not expected to follow a message at once.
  auto isRed = [this] {
    tick(1);
    return shows("[Battlefield] (!)");
  };
  // The guild's task 31 needs 6 and has them, so just the missing guild keeps the mark away.
  receive(msg::GS2U_BattlefieldGuildTaskInfo{.m_progressList = {{31, 6}}});
  EXPECT_FALSE(isRed()) << "in no guild";
  join();
  EXPECT_TRUE(isRed());
  receive(msg::GS2U_VariantDataSet{.m_variant_type = valueOfToday, .m_info_list = {{51, 1}}});
  EXPECT_FALSE(isRed()) << "they have left another one today";
  // The ban is lifted and the progress lowered to 5 before the next look, so it is the progress
  // alone that keeps the mark away this time. The update to 6 then brings it back.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = valueOfToday, .m_info_list = {{51, 0}}});
  receive(msg::GS2U_BattlefieldGuildTaskInfo{.m_progressList = {{31, 5}}});
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_BattlefieldTaskUpdate{.m_isGuildTask = true, .m_taskProgress = {31, 6}});
  EXPECT_TRUE(isRed()) << headless::show();
}

// Follows the side panel through a whole battle: the countdown before it, the times of chests and
// bosses, the ranking, two lost connections and the wait for the next one.
TEST_F(Battlefield, TellsWhatIsThereAndWhenMoreComes) {
  const auto now = int64_t(evening);
  auto values = [this](std::initializer_list<std::string_view> tags) {
    std::string all;
    for (auto tag : tags) all += headless::plain(read("BattleLeftPanel", str(tag, "/Value"))) + " ";
    return all;
  };
  at(evening - 299);
  // State and objects arrive before the map has had a frame, and there are two messages of
  // objects. Still the start is announced just once, with 300 - 1 = 299 seconds, or 00:04:59.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = plain});
  state(0);
  receive(msg::GS2U_BattlefieldMapObject{.m_monsterNum = 3});
  receive(msg::GS2U_BattlefieldMapObject{.m_monsterNum = 2});
  for (int frame = 0; frame < 4; ++frame) tick();
  constexpr std::string_view left = "BattleLeftPanel";
  EXPECT_EQ(notices(), "The battle begins in 00:04:59.;");
  EXPECT_EQ(values({"DownTime"}), "00:04:59 ");
  EXPECT_FALSE(sees("BattleFieldPanel", "Btn_Chests"));
  EXPECT_FALSE(isOpen("StageAwardPanel"));

  at(evening);
  state(1);
  // A time that is still to come is shown in place of the number: there are 4 chests, but the
  // panel counts down to more. 10 seconds later 600, 40 and 70 have become 09:50, 00:30 and 01:00.
  receive(msg::GS2U_BattlefieldMapObject{
      .m_monsterTime = now + 70,
      .m_collectionNum = 4,
      .m_collectionTime = now + 40,
      .m_closeTime = now + 600});
  tick();
  EXPECT_EQ(notices(), "New chests come in 00:00:40.;");
  EXPECT_TRUE(isOpen("StageAwardPanel"));
  tick(10);
  EXPECT_EQ(values({"DownTime", "Chest", "Boss"}), "09:50 00:30 01:00 ");
  state(2);
  // Without times the numbers themselves are shown. The voice greets the boss as the number rises
  // from 0 to 1; the same number again, two steps on, stays silent.
  receive(msg::GS2U_BattlefieldMapObject{.m_monsterNum = 1, .m_collectionNum = 4});
  EXPECT_NE(notices(), "") << "a voice tells of the boss";
  EXPECT_EQ(values({"Chest", "Boss"}), "4 1 ");
  receive(msg::GS2U_BattlefieldMapObject{.m_monsterNum = 1});
  EXPECT_EQ(notices(), "");

  receive(msg::GS2U_BFScoreRankSample{.m_ranks = {{1, "Tom", "Larks", "", 95}}, .m_my_score = 40});
  EXPECT_EQ(column(left, "Ranks/List", "Text"), "1. Tom  95");
  EXPECT_EQ(values({"MyScore"}), "40 ");
  // The battle is still on, so a lost connection must not wipe the ranking or the score. The
  // notices read afterwards are thrown away, so the next check begins empty.
  loseConnection();
  EXPECT_EQ(column(left, "Ranks/List", "Text"), "1. Tom  95");
  EXPECT_EQ(values({"Boss", "MyScore"}), "1 40 ");
  notices();

  // It is an hour past this evening's opening and the next comes two days after it, which leaves 1
  // day and 23 hours.
  at(evening + 3600);
  state(0, evening + 2 * 86400);
  receive(msg::GS2U_BattlefieldMapObject{});
  EXPECT_EQ(notices(), "The battle begins in 01 d 23 h 00 min.;");
  // The same loss of connection clears the ranking now, since the state is 0 and the old battle is
  // over.
  loseConnection();
  EXPECT_FALSE(sees(left, "Ranks")) << "the next one begins anew";
  EXPECT_EQ(values({"MyScore"}), "0 ");
}

TEST_F(Battlefield, TheChestLogKeepsTheLatestAndMarksWhatIsNew) {
  enter(plain);
  state(1);
  receive(msg::GS2U_BattlefieldMapObject{});
  // The number in each text shows which messages are kept and in what order.
  auto find = [this](int64_t from, int64_t to) {
    for (; from <= to; ++from) receive(msg::GS2U_BattlefieldMessage{str(" chest ", from)});
  };
  auto isRed = [] { return shows("[What chests gave] (!)"); };
  constexpr std::string_view panel = "BattleFieldChestReward", lines = "Lines";
  find(1, 19);
  EXPECT_TRUE(isRed());
  press("BattleFieldPanel", "Btn_Chests");
  tick();
  press(panel, "Btn_Quit");
  unseen([&] { find(20, 22); });
  EXPECT_FALSE(isRed()) << "they have looked";
  press("BattleFieldPanel", "Btn_Chests");
  tick();
  // Covering the panel and showing it again must not use up the marks of what is new.
  detours::cover(0);
  detours::uncover();
  const std::string marks = column(panel, lines, "New");
  // 20 rows in all: two bars between the three marks and 17 after them make 19 separators. Of 22
  // messages the first two have fallen out, so the oldest, chest 3, stands last, with the
  // fixture's time of 19:00.
  EXPECT_EQ(marks, "New|New|New" + std::string(17, '|'));
  EXPECT_TRUE(column(panel, lines, "Text").ends_with("19:00 chest 3")) << column(panel, lines, "Text");
  // Going from 0 to 1 begins another battle, and a find in it is marked again. Entering another
  // map clears the mark.
  state(0);
  state(1);
  press(panel, "Btn_Quit");
  find(23, 23);
  EXPECT_TRUE(isRed()) << "another battle";
  enter(moor);
  EXPECT_FALSE(isRed());
}

// A refusal for want of room puts the player in a line that asks again by itself after more than 5
// and at most 6 seconds, for about half a minute in all.
TEST_F(Battlefield, WhoeverFindsItFullWaitsForHalfAMinute) {
  auto isFull = [this](int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 103029, .m_mapDataID = map});
    tick();
  };
  isFull(moor);
  constexpr std::string_view panel = "lineUpEnterMap";
  tick(5);
  EXPECT_EQ(read(panel, "Time"), "00:05");
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, moor);
  // A refusal for another map must not turn the line towards it; the later requests still go to
  // Moor. Nor may the many refusals set the clock back: 5 + 1 + 23 seconds read as 00:29.
  isFull(plain);
  for (int second = 0; second < 23; ++second) {
    tick(1);
    isFull(moor);
  }
  EXPECT_EQ(read(panel, "Time"), "00:29");
  headless::net::sentRecords().clear();
  // This passes the 30 seconds. The last request is refused too, and now the player is asked
  // instead of being put in line again; their yes sends one more request.
  tick(2);
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, moor);
  isFull(moor);
  tick();
  EXPECT_FALSE(isOpen(panel)) << "the last refusal doesn't start it anew";
  EXPECT_TRUE(sentNothing());
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldEnter>().m_mapDataID, moor);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Battlefield, WhoeverGivesUpWaitingIsLeftAlone) {
  const msg::GS2U_RequestEnterMapResult isFull{.m_result = 103029, .m_mapDataID = moor};
  receive(isFull);
  tick(), tick(6);
  sent<msg::U2GS_BattlefieldEnter>();
  press("lineUpEnterMap", "Btn_Quit");
  // This answers the request that was under way when the player quit, so it is swallowed once. The
  // refusal after it opens the line again.
  receive(isFull);
  tick();
  EXPECT_FALSE(isOpen("lineUpEnterMap"));
  receive(isFull);
  tick();
  EXPECT_TRUE(isOpen("lineUpEnterMap")) << "the next time";
  tick(6);
  press("lineUpEnterMap", "Btn_Quit");
  // Here the player asks by themselves after quitting, so the refusal belongs to that request and
  // must not be swallowed.
  send(msg::U2GS_BattlefieldEnter{.m_mapDataID = moor}, quietly);
  receive(isFull);
  tick();
  EXPECT_TRUE(isOpen("lineUpEnterMap")) << "they thought better of it";
}

TEST_F(Battlefield, WhoeverGetsAPlaceAtLastIsNotAsked) {
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103029, .m_mapDataID = moor});
  tick();
  // 32 seconds are past the end of the wait, so both the line and the question after it are
  // possible here; entering the map has to clear away either.
  for (int second = 0; second < 32; ++second) tick(1);
  enter(moor);
  tick(6);
  EXPECT_FALSE(isOpen("lineUpEnterMap") || isOpen("ConfirmUI"));
  EXPECT_TRUE(sentNothing());
}

// Three bosses are reported: Demon with a winner, 77, which has no row in MonsterBase and is left
// out, and Dragon without a player, which nobody has beaten.
TEST_F(Battlefield, TheResultNamesWhoBeatWhat) {
  msg::GS2U_BattlefieldMapResult result{.m_killNum = 4};
  result.m_bossResultList = {
      {.m_monsterDataID = 9,
       .m_playerID = 8,
       .m_playerName = "Tom",
       .m_guildName = "Larks",
       .m_serverName = "S1",
       .m_coinList = {{1, 50}},
       .m_itemList = {{31, 2}}},
      {.m_monsterDataID = 77},
      {.m_monsterDataID = 10}};
  result.m_score_result.m_ranks = {{1, "Anna", "", "S2", 90}};
  text("BattlefieldMessage_Desc3", "tomorrow {0}");
  text("BattlefieldMessage_Desc8", "today {0}");
  constexpr std::string_view panel = "BattleFieldResultPanel";
  // The clock stands at 19:00, so an opening at 20:30 is on the same day and takes the text Desc8.
  // Further down it is two days off and takes Desc3, the one filled with tomorrow here.
  state(0, evening + 1800);
  receive(result);
  tick();
  EXPECT_EQ(column(panel, "Bosses", "Name"), "Demon|Dragon");
  EXPECT_EQ(column(panel, "Bosses", "Nobody"), "|Nobody has beaten it.");
  EXPECT_EQ(read(panel, "Killer/Guild"), "Guild: Larks");
  EXPECT_TRUE(shows("[Tea x2]  [Coin x50]")) << headless::show();
  EXPECT_EQ(read(panel, "Own/Next"), "today 20:30");
  EXPECT_FALSE(sees(panel, "Score/None") || sees(panel, "Score/Caption"));
  // In the city there is no battlefield to leave, so closing the result sends nothing.
  press(panel, "Btn_OK");
  EXPECT_TRUE(sentNothing());

  enter(plain);
  // From this state on, names carry their server: S1 stands before the guild, and before the words
  // for no guild as well.
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  state(0, evening + 2 * 86400);
  receive(result);
  tick();
  EXPECT_EQ(read(panel, "Killer/Guild"), "S1<Larks>");
  EXPECT_EQ(column(panel, "Score/Ranks", "Guild"), "S2No guild");
  EXPECT_EQ(read(panel, "Own/Next"), "tomorrow 20:00");
  // On a battlefield the button asks for map 0 to get out. A refusal must leave the button usable,
  // or the player would be stuck on the result.
  press(panel, "Btn_Exit");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
  tick();
  EXPECT_TRUE(sees(panel, "Btn_Exit")) << "there is still something to go on from";
}

// The lesson feeds its own numbers through methods called by name, without any message from the
// server. They have to reach the same side panel as in a real battle.
TEST_F(Battlefield, IsTaughtWithDeedsThatAreTheSameForAll) {
  enter(taught);
  const List<msg::BattlefieldRanked> ranks{{1, "Tom", "Owls", "S1", 90}, {2, "Mira", "", "", 80}};
  callByPath("BattleFieldGuidPanel.ShowScoreRank", std::array{Value::object(ranks), Value(80)});
  callByPath("BattleFieldGuidPanel.BattleFieldState", std::array{Value(0), Value(3)});
  EXPECT_EQ(notices(), "");
  // The same state comes twice, but just the first change from 0 to 1 may be announced; one
  // semicolon stands for one notice.
  for (int times = 0; times < 2; ++times)
    callByPath("BattleFieldGuidPanel.BattleFieldState", std::array{Value(1), Value(2)});
  const std::string heard = notices();
  EXPECT_EQ(std::ranges::count(heard, ';'), 1) << heard;
  tick(1);
  constexpr std::string_view left = "BattleLeftPanel";
  auto value = [&](std::string_view tag) { return headless::plain(read(left, str(tag, "/Value"))); };
  EXPECT_EQ(value("Boss") + " " + value("Chest") + " " + value("DownTime"), "1 2 04:59");
  openLessonResult();
  // The lesson's result needs no message either: it takes the ranks given above and the boss
  // 1305007. Leaving it asks for map 0, as after a real battle.
  tick();
  constexpr std::string_view panel = "BattleFieldResultPanel";
  EXPECT_EQ(column(panel, "Score/Ranks", "Name"), "Tom|Mira");
  EXPECT_EQ(column(panel, "Bosses", "Name"), "Lord");
  press(panel, "Btn_OK");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

// The answer for board 3 arrives while board 4 is chosen: it must be kept, but not shown. Going
// back to the first tab then shows it without another request.
TEST_F(Battlefield, EachBoardIsAskedForOnce) {
  open(maps(0));
  press(main, "Btn_Rank");
  tick();
  constexpr std::string_view panel = "BattlefieldRankPanel";
  EXPECT_EQ(sent<msg::U2GS_BattlefieldRankList>().m_type, 3);
  press(panel, "Guilds: demon lords");
  EXPECT_EQ(sent<msg::U2GS_BattlefieldRankList>().m_type, 4);
  receive(msg::GS2U_BattlefieldRankList{
      .m_type = 3,
      .m_myRank = 11,
      .m_myRankValue = 6,
      .m_rankList = {
          {.m_rank = 2, .m_rankValue = 7, .m_playerName = "Tom", .m_guildID = 5, .m_guildName = "Owls"},
          {.m_rank = 1, .m_rankValue = 9, .m_playerName = "Anna"}}});
  EXPECT_EQ(column(panel, "Ranks/List", "Name"), "") << "that is another board";
  press(panel, "Tabs/btn_1");
  // The rows are sent as 2 and 1 and must be sorted by rank. Anna has no guild ID and reads as in
  // no guild, while the player's own place 11 reads as not listed beside their value of 6.
  EXPECT_EQ(column(panel, "Ranks/List", "Name"), "Anna|Tom");
  EXPECT_EQ(column(panel, "Ranks/List", "Value1"), "In no guild|Owls");
  EXPECT_EQ(column(panel, "Ranks/List", "Value3"), "9|7");
  EXPECT_EQ(read(panel, "Own/Rank") + read(panel, "Own/Value"), "not listed6");
  EXPECT_TRUE(sentNothing());

  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  receive(msg::GS2U_BattlefieldRankList{
      .m_type = 4, .m_rankList = {{.m_guildID = 5, .m_guildName = "Owls", .m_serverName = "S1"}}});
  press(panel, "Guilds: demon lords");
  EXPECT_EQ(column(panel, "Ranks/List", "Name"), "S1\nOwls");
}

// Two reasons to be hidden lie on top of each other here: the result hides the ranking, and then
// HideTopScene hides both. Showing them again may undo just the second, so the ranking returns
// only when the result is closed.
TEST_F(Battlefield, WhatTheResultHidesStaysHiddenWhenBothMakeRoom) {
  open(maps(0));
  press(main, "Btn_Rank");
  tick();
  receive(msg::GS2U_BattlefieldMapResult{});
  tick();
  constexpr std::string_view result = "BattleFieldResultPanel", ranks = "BattlefieldRankPanel";
  // Stops the test here if the result isn't open, as the steps below would say nothing without it.
  ASSERT_TRUE(sees(result, "Btn_OK"));
  UIManager::HideTopScene(100);
  EXPECT_FALSE(sees(ranks, "Own/Rank") || sees(result, "Btn_OK"));
  UIManager::ShowBeHideScene();
  EXPECT_TRUE(sees(result, "Btn_OK"));
  EXPECT_FALSE(sees(ranks, "Own/Rank"));
  press(result, "Btn_OK");
  EXPECT_TRUE(sees(ranks, "Own/Rank"));
}

TEST_F(Battlefield, HasOtherDaysOnceServersAreJoined) {
  // The activity is held by reference and its calendar asked for twice: first it follows Week, and
  // after the message WeekUnite, without being fetched anew.
  const auto& days = TimedActivity::of(78);
  EXPECT_EQ(days.calendar(), (List<int64_t>{1, 3, 5}));
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 5});
  EXPECT_EQ(days.calendar(), (List<int64_t>{2, 3, 6}));
}

}  // namespace
