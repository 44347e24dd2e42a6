/*
 * Checks the arena Ashura from the player's side: messages are fed in as if the server had sent
 * them, buttons are pressed by name, and the tests read the screens and the requests that went
 * out. The fixture fills the config tables, logs in and forgets what that sent, so a test sees
 * just its own traffic. Time moves with tick, and most answers show up only after one. Since sent
 * records, announcements and float texts pile up until something takes or clears them, the order
 * of these calls matters within a test.
 */
#include "features/arenas/ashura/AshuraManager.h"

#include "core/timer.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "tests/LoggedIn.h"

namespace {

// The three grounds have MapAi 107 in Mapsetting and stand in MapID in this order, which is the
// way from one to the next. The meadow has MapAi 16 and serves as a place outside the arena.
constexpr int64_t ground = 2110001, middle = 2110002, mainField = 2110003, meadow = 7;

struct Ashura : LoggedIn {
  // The tables are filled before logIn, so whatever reads them on login finds them. Several rows
  // are there to be passed over, such as the task [5], which has no further values, or rewards
  // whose leading number doesn't fit; the tests on tasks and rewards count on that.
  Ashura() {
    table(
        "Mapsetting",
        "ID MapAi Type Name\n2000000 999 0 City\n2110001 107 1 Outer\n2110002 107 1 Middle\n"
        "2110003 107 1 Main\n7 16 1 Meadow");
    table("globalSetup", "ID Param\nAshuraBornTime 10\nAshura_RewardEndTime 7\nCommon_QuitTime 20");
    table("Item", "ID Name\n211 Axe\n212 Bow\n213 Cap\n214 Dew\n215 Egg\n216 Fig\n1011 Gem");
    table("ErrorMessage", "ID ErrorString\n5 busy");
    // The times are seconds of the day: 75600 is 21:00 and 77400 is 21:30, on weekdays 1 to 3. The
    // test of the voice computes its times from these.
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n101 1 75600 77400 [1,2,3] []");
    table(
        "AshuraBase",
        "ID AchievePara AwardAchieveNew OrderReward AwardFirstNew AwardPartShow TitleShow ShowAward MapID\n"
        "1 [[1,1,3],[2,1,5],[3,1,9],[4,4,2],[5]] "
        "[[1,0,1,211,1,4],[1,0,2,11,0,6],[1,0,1,212,0,7],[1,0,1,213,0,8]] "
        "[[0,0,2]] [[2,0,1,214,0,3],[1,0,1,215,0,3]] [[0,212],[1001,213]] 216 [[2,213,21],[1,214,22]] "
        "[[1,2110001],[2,2110002],[3,2110003]]");
    table(
        "AshuraRank",
        "ID Param1 Param2 AwardBoxNew AwardBoxTwo Hierarchy\n"
        "1 1 1 [[2,0,1,211,0,31]] [[5,9,2],[6,9,1]] [[1,5],[50,6]]\n"
        "2 4 10 [[2,0,1,212,0,32]] [[5,9,2]] [[80,5]]\n"
        "3 11 99 [[2,0,2,11,0,33]] [] []");
    table("AshuraRewardColumn", "ID AwardBoxTwo1 AwardBoxTwo2\n9 [[2,0,1,215,0,41]] [[2,0,1,216,0,42]]");
    logIn();
    opens({101});
    forgetSent();
  }
  // The state of the fight lives outside the fixture, so without this a death or a score would
  // reach into the next test.
  ~Ashura() override { headless::fight() = {}; }

  // Asks for the screen and answers at once, as the screen opens with the answer and not with the
  // request. The request itself is forgotten, so that sentNothing holds right after this call.
  void open(int64_t state = 1, int64_t opensIn = 0) {
    AshuraManager::openScreen();
    tell(state, opensIn);
    forgetSent();
  }
  // opensIn is counted from the server's time now, since the message carries a point in time: 60
  // means in a minute, -60 means a minute ago.
  void tell(int64_t state = 1, int64_t opensIn = 0) {
    receive(msg::GS2U_AshuraState{.m_state = state, .m_readyTime = int64_t(timer::time()) + opensIn});
    tick();
  }
  static std::string screen() { return headless::show(); }
};

// A later question without a screen takes the place of the one that wanted it: the first answer is
// stored but opens nothing. Both callbacks raise the same counter, so the 1 after quitting shows
// that just one of them ran.
TEST_F(Ashura, OpensOnlyForWhoAskedForIt) {
  int returned = 0;
  AshuraManager::openScreen([&] { ++returned; });
  AshuraManager::askState();  // the assistant wants to know, too
  tell();
  EXPECT_FALSE(isOpen("AshuraPanel"));
  EXPECT_EQ(AshuraManager::state()->m_state, 1);
  AshuraManager::openScreen([&] { ++returned; });
  tell();
  EXPECT_TRUE(sees("AshuraPanel", "Btn_Start"));
  tell(0, 60);
  EXPECT_FALSE(sees("AshuraPanel", "Btn_Start")) << "it follows";
  press("AshuraPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);
  tick();
  tell();
  EXPECT_FALSE(isOpen("AshuraPanel")) << "news alone open nothing";
  // The request is still unanswered when the map changes, so the answer finds the player away from
  // where they asked.
  AshuraManager::openScreen();
  enter(meadow);
  tell();
  EXPECT_FALSE(isOpen("AshuraPanel")) << "the player is elsewhere by now";
}

// The answers give the opening time, and the screen counts down to it by itself. With 2 days and 3
// hours left it names just the days; with 5 hours left it begins with the hours, and the rest of
// that text is left unchecked.
TEST_F(Ashura, TellsWhenItOpensAndAsksThenWhetherItHas) {
  text("Melee_Desc2", "in {0}");
  open(0, 2 * 86400 + 3 * 3600);
  EXPECT_EQ(read("AshuraPanel", "Time"), "in 2 d");
  tell(0, 5 * 3600);
  EXPECT_EQ(read("AshuraPanel", "Time").substr(0, 5), "in 05");
  tell(0, 2);
  forgetSent();
  // Of the 2 seconds, 1 has passed here and 2.5 after the next tick, so the question falls due in
  // between.
  tick(1);
  EXPECT_TRUE(sentNothing());
  tick(1.5);
  sent<msg::U2GS_AshuraState>();
  // The server still says 0 although the time has come. If each answer led straight to a question,
  // the two would chase each other without end, so the next question waits for the clock.
  tell(0, 0);
  tell(0, 0);
  EXPECT_TRUE(sentNothing()) << "an answer alone asks nothing";
  tick(1);
  sent<msg::U2GS_AshuraState>();
  EXPECT_TRUE(sentNothing());
  // The first 20 seconds may still hold some questions and are forgotten; the next 20 must be
  // silent.
  for (int64_t opened : {0, -60}) {  // just now: it soon gives up asking; a minute ago: it doesn't ask
    tell(0, opened);
    tick(20);
    forgetSent();
    tick(20);
    EXPECT_TRUE(sentNothing()) << opened;
  }
}

// Going from state 1 to 2 while the screen is open must neither announce anything nor take the
// effect off the title.
TEST_F(Ashura, TheWinnersTitleGoesOnShining) {
  open();
  headless::announcements().clear();
  tell(2);
  tick(1);
  EXPECT_TRUE(headless::announcements().empty());
  EXPECT_TRUE(sees("AshuraPanel", "ui_shouchong1"));
}

// In state 2 a press on the start button opens a question to the player, and the request to enter
// leaves with their yes.
TEST_F(Ashura, LetsPlayersInWhileItIsOpen) {
  open(2);
  press("AshuraPanel", "Btn_Start");
  EXPECT_TRUE(sentNothing()) << "they fight already: it asks";
  tick(0.1);
  press("ConfirmUI", "Btn_Sure");
  sent<msg::U2GS_AshuraEnter>();
  press("AshuraPanel", "Btn_Start");
  EXPECT_TRUE(sentNothing());
}

// The refusal alone starts the asking; no screen was opened before. No answer is fed in during the
// 31 seconds, so the six requests don't depend on one, and the count would also show a seventh.
TEST_F(Ashura, WhoeverFindsItFullAsksSixTimesWhateverComesOfIt) {
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103026, .m_mapDataID = ground});
  tick();
  forgetSent();
  for (int second = 0; second < 31; ++second) tick(1);
  EXPECT_EQ(std::ssize(headless::net::sentRecords()), 6);
}

// The way out goes over the item's tips to the screen that Jump row 7 opens by action 182. Item is
// filled again here because the fixture's rows have no GetWay.
TEST_F(Ashura, WhoeverComesBackFromADetourSeesItAsItIsByThen) {
  table("Item", "ID Name GetWay\n212 Bow [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({101, 182});
  int returned = 0;
  AshuraManager::openScreen([&] { ++returned; });
  tell(1);
  press("AshuraPanel", "Bow");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("AshuraPanel"));
  forgetSent();
  // Closing the last screen of the detour asks for the state anew instead of showing the old one.
  // The answer now says closed, so the start button is gone, and the first callback has survived
  // the detour and runs once.
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  sent<msg::U2GS_AshuraState>();
  tell(0, 60);
  EXPECT_FALSE(sees("AshuraPanel", "Btn_Start"));
  press("AshuraPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);
}

// Two rounds are needed: a toggle that stayed on after the ranking was closed would pass the first
// and fail the second.
TEST_F(Ashura, TheRankingOpensWithEveryTap) {
  enter(ground);
  for (int times = 0; times < 2; ++times) {
    toggle("BattleLeftPanel", "Second");
    tick();
    press("AshuraRankPanel", "Btn_Quit");
    tick();
  }
}

TEST_F(Ashura, AVoiceCallsOnceADayWhoeverIsThereOrComesLater) {
  // The name opens hides the fixture's method of that name within this test. 21 * 3600 is 75600,
  // the TimeStart of row 101.
  constexpr double midnight = 1'700'006'400, opens = midnight + 21 * 3600;  // a Wednesday
  // Sets the host's clock and the server's time together, then changes the map twice, as arriving
  // somewhere may also set off the voice. The announcements are taken out as they are counted, so
  // a call counts just what came since the one before.
  auto calls = [this](double time) {
    headless::clock::set(time);
    timer::set_cur_ser_time(time);
    tick();
    enter(meadow);
    enter(city);
    tick();
    return std::ranges::count(
        std::exchange(headless::announcements(), {}), "Sounds/speech/yd_66",
        &headless::HostAnnouncement::text);
  };
  EXPECT_EQ(calls(opens - 60), 0);
  EXPECT_EQ(calls(opens + 300), 1);
  // Still within the half hour, but the voice has been heard today; 1800 seconds after the opening
  // is 77400, the end.
  EXPECT_EQ(calls(opens + 900), 0);
  EXPECT_EQ(calls(opens + 1800), 0) << "it is over";
}

// Tasks are [index, kind, needed]. With 5 visits, task 2 (needs 5) is ready, task 3 (needs 9) is
// in progress and task 1 is claimed, and the list shows them in that order. Had the early update
// with 9 counted, task 3 would be ready as well. The claimed index 77 has no row and does no harm.
TEST_F(Ashura, TasksAreClaimedOnce) {
  text("Ashura_Desc27", "Come {0} times");
  receive(msg::GS2U_AshuraAchieveUpdate{{.m_totalNum = 9}});  // ignored, as it comes before the whole state
  receive(msg::GS2U_AshuraAchieveInfo{{.m_totalNum = 5, .m_totalKillNum = 1}, {1, 77}});
  open();
  press("AshuraPanel", "Btn_Tasks");
  tick();
  const auto texts = [this] { return column("AshuraTaskPanel", "Tasks/List", "Text"); };
  EXPECT_EQ(texts(), "Come 5 times|Come 9 times|Come 3 times") << "ready, in progress, claimed";
  // A lower total must not take back a task that was ready: 4 is less than 5, yet task 2 stays on
  // top.
  receive(msg::GS2U_AshuraAchieveUpdate{{.m_totalNum = 4}});
  EXPECT_EQ(texts(), "Come 5 times|Come 9 times|Come 3 times") << "what was reached stays so";
  press("AshuraTaskPanel", "Tasks/List/0/Btn_Claim");
  // The second press comes before any answer and must not send a second claim.
  press("AshuraTaskPanel", "Tasks/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_AshuraAchieveFinish>().m_index, 2);
  EXPECT_TRUE(sentNothing());
  // A refused claim puts the task back in progress until the next update. That update brings 5
  // again, so the same task can be claimed a second time.
  receive(msg::GS2U_AshuraAchieveFinish{.m_errorCode = 5, .m_index = 2});
  EXPECT_EQ(floatTexts(), "busy");
  EXPECT_EQ(screen().find("[Take]"), std::string::npos) << "it is in progress again";
  receive(msg::GS2U_AshuraAchieveUpdate{{.m_totalNum = 5}});
  press("AshuraTaskPanel", "Tasks/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_AshuraAchieveFinish>().m_index, 2) << "still reached";
  receive(msg::GS2U_AshuraAchieveFinish{.m_index = 2});
  tick(1);
  // Task 2 moves from the top to the end, behind task 1, which was claimed before it.
  EXPECT_EQ(texts(), "Come 9 times|Come 3 times|Come 5 times");
  EXPECT_NE(screen().find("Gem"), std::string::npos) << "what was won";
  receive(msg::GS2U_AshuraAchieveInfo{});
  EXPECT_EQ(screen().find("[Take]"), std::string::npos) << "nothing was reached on a new day";
}

// OrderReward gives 2 here, so rows that begin with 2 count: Dew x3 is listed and Egg x3 is not,
// Cap x21 is and Dew x22 is not. In AwardBoxTwo, [5,9,2] leads to row 9 of AshuraRewardColumn and
// there to the second column, Fig x42; [6,9,1] would lead to x41.
TEST_F(Ashura, ListsWhatEveryPlaceGives) {
  open();
  press("AshuraPanel", "Btn_Rewards");
  tick();
  const std::string all = screen();
  for (auto reward : {"[Dew x3]", "Gem x33", "Cap x21", "Axe x31", "Bow x32", "Fig x42"})
    EXPECT_NE(all.find(reward), std::string::npos) << reward;
  for (auto other : {"Egg x3", "Dew x22", "x41"}) EXPECT_EQ(all.find(other), std::string::npos) << other;
}

// Both scores arrive before the map has had a frame to build its screen, and the later one, 41,
// must be what it shows then.
TEST_F(Ashura, NewsOfTheFightWaitForTheScreenAndEndWithTheMap) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
  receive(msg::GS2U_AshuraMapScore{.m_myScore = 3, .m_myKillNum = 1});
  receive(msg::GS2U_AshuraMapScore{.m_myScore = 41, .m_myKillNum = 6});
  for (int frame = 0; frame < 4; ++frame) tick();
  EXPECT_EQ(read("BattleLeftPanel", "myScore/Value"), "<color=#FFE79AFF>41</color>");
  receive(msg::GS2U_AshuraKillInfo{"Tom", "", "Anna", ""});
  EXPECT_EQ(column("KOPanel", "Lines", "Name2"), "Anna");
  receive(msg::GS2U_AshuraKillInfo{"Eve", "", "Rolf", ""});
  tick(3);
  receive(msg::GS2U_AshuraKillInfo{"Eve", "", "Finn", ""});
  // Rolf's line is 5.5 seconds old by now and gone, while Finn's is 2.5 seconds old. A timer
  // shared by the lines would have kept or dropped both.
  tick(2.5);
  EXPECT_EQ(column("KOPanel", "Lines", "Name2"), "Finn") << "each line has its five seconds";
  enter(meadow);
  // News that come after the player has left must not open a screen on the meadow.
  receive(msg::GS2U_AshuraKillInfo{"Tom", "", "Anna", ""});
  receive(msg::GS2U_AshuraMapResult{});
  tick();
  EXPECT_FALSE(isOpen("KOPanel") || isOpen("BattleEndRankPanel"));
  enter(ground);
  EXPECT_EQ(read("BattleLeftPanel", "myScore/Value"), "<color=#FFE79AFF>0</color>");
}

// A reconnect enters the map again just as a real change does. On the same ground the kills stay
// at 6; on another one they begin at 0. The flag is set before each entry, as it tells the two
// cases apart.
TEST_F(Ashura, ALostConnectionEndsNoFightUnlessItIsBackOnAnotherMap) {
  auto kills = [this] { return headless::plain(read("BattleLeftPanel", "myKill/Value")); };
  enter(ground);
  receive(msg::GS2U_AshuraMapScore{.m_myKillNum = 6});
  headless::scene().reconnected = true;
  enter(ground);
  EXPECT_EQ(kills(), "6");
  headless::scene().reconnected = true;
  enter(middle);
  EXPECT_EQ(kills(), "0");
}

// The server's number includes the life in play, so the left panel shows one less: 3 reads as 2.
// While the player lies fallen, the death screen shows the number as it is, and after rising the
// panel reads 2 - 1 = 1.
TEST_F(Ashura, WhoFallsRisesAgain) {
  text("Ashura_Desc22", "{0} lives");
  text("Battlefield_Desc23", "{0} s");
  enter(ground);
  receive(msg::GS2U_AshuraDeathNum{3});
  auto left = [this] { return headless::plain(read("BattleLeftPanel", "rebornCount/Value")); };
  EXPECT_EQ(left(), " 2 lives");
  headless::killPlayer("Tom");
  receive(msg::GS2U_AshuraDeathNum{2});
  EXPECT_EQ(read("BloodyPanel", "Fallen/Lives"), "2 lives");
  EXPECT_EQ(read("BloodyPanel", "Fallen/Time"), "9 s");
  forgetSent();
  press("BloodyPanel", "Btn_Rise");
  EXPECT_EQ(sent<msg::U2GS_PlayerReborn>().m_reviveID, 5);
  EXPECT_FALSE(sees("BloodyPanel", "Fallen"));
  EXPECT_EQ(left(), " 1 lives");
  headless::revivePlayer();
  // 12 seconds are longer than the 9 of the countdown, so a timer left running after the player
  // has risen would send a request here.
  tick(12);
  EXPECT_TRUE(sentNothing()) << "they have risen";

  headless::killPlayer("Tom");
  receive(msg::GS2U_AshuraDeathNum{1});
  // 8.5 seconds are too few and 9.1 are enough: without a press, the request leaves when the
  // countdown ends, and just once.
  tick(8.5);
  EXPECT_TRUE(sentNothing());
  tick(0.6);
  sent<msg::U2GS_PlayerReborn>();
  tick(12);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Ashura, WhoLosesTheConnectionAsTheyAskToRiseAsksAgain) {
  enter(ground);
  headless::killPlayer("Tom");
  receive(msg::GS2U_AshuraDeathNum{2});
  // 10 seconds outlast the countdown of 9, so the request has left by itself. The first round of
  // the loop takes it; the other two lose the connection and expect it again, as nobody has
  // answered yet.
  tick(10);
  for (const bool isLost : {false, true, true}) {
    if (isLost) {
      headless::scene().reconnected = true;
      receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
      tick();
      tick();
    }
    EXPECT_EQ(sent<msg::U2GS_PlayerReborn>().m_reviveID, 5);
  }
  headless::revivePlayer();
  loseConnection();
  tick(12);
  EXPECT_TRUE(sentNothing()) << "they have risen";
}

// With 0 lives left the button names the next ground, taken from Mapsetting. The last ground has
// none after it and so shows no button, which is why sees comes before read.
TEST_F(Ashura, WithoutALifeTheWayLeadsToTheNextGround) {
  text("AutoExport1025", "to {0}");
  auto button = [this](int64_t map) {
    enter(map);
    headless::killPlayer("Tom");
    receive(msg::GS2U_AshuraDeathNum{0});
    return sees("BloodyPanel", "Btn_Rise") ? read("BloodyPanel", "Btn_Rise") : "none";
  };
  EXPECT_EQ(button(ground), "to Middle");
  EXPECT_EQ(button(middle), "to Main");
  EXPECT_EQ(button(mainField), "none");
}

TEST_F(Ashura, WhoIsAloneWhenItBeginsHasWon) {
  text("Ashura_Desc41", "closes in {0}");
  const int64_t now = int64_t(timer::time());
  // The number of players comes before the change from 1 to 2, so it is known when the fight
  // begins. Another player arriving later takes the tip away again.
  auto begin = [&](int64_t players) {
    enter(ground);
    receive(msg::GS2U_AshuraAliveCount{players});
    receive(msg::GS2U_AshuraMapTime{1, now, now + 900});
    receive(msg::GS2U_AshuraMapTime{2, now, now + 900});
    return sees("BloodyPanel", "Tips/Alone");
  };
  EXPECT_FALSE(begin(2));
  EXPECT_TRUE(begin(1));
  receive(msg::GS2U_AshuraAliveCount{2});
  EXPECT_FALSE(sees("BloodyPanel", "Tips/Alone"));
}

}  // namespace
