/*
 * Follows duels from the main panel through the search and the fight to the next search, with the
 * test in the server's role. A season record opens the panel only if the screen was asked for. The
 * search follows the state that the server confirms, and a fight's result leads back to the city,
 * from where the next search can start by itself. sent hands out a request and throws if there is
 * none, so a bare call is a check too, while forgetSent drops what came before.
 */
#include "features/duels/DuelManager.h"

#include "core/timer.h"
#include "host/PlayerPrefs.h"
#include "host/UIManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/start/TimeManager.h"
#include "tests/LoggedIn.h"
#include "tests/coverAndDetour.h"

namespace {

using namespace DuelManager;

constexpr std::string_view panel = "1V1MainPanel", result = "Fight1V1ResultPanel";
constexpr int64_t ground = 1210001;

struct Duel : LoggedIn {
  Duel() {
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n1210001 12 1\n");
    // Fight1V1Pay names row 30 of ConsumptionTime, the price of further fights. Fight1V1_QuitTime
    // is the number of seconds after which the result screen asks to leave.
    table("globalSetup", "ID Param\nFight1V1Pay 30\nFight1V1_QuitTime 15\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n30 1 0 40\n30 2 0 60\n");
    table("vipFun", "ID VIP0\n3053 2\n");
    // 72000 and 75600 seconds after midnight are 20:00 and 21:00.
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n206 1 72000 75600 [1,2,3,4,5,6,7]\n");
    // Name is the key of a text: exit, CANCEL and SURE appear as Leave, Cancel and OK. Param3 is
    // the score that an office needs, so 120 points are enough for office 2 and lack 130 for
    // office 3.
    table("Fight1V1Base", "ID Name Photo Photo1 Param3\n1 exit a 1 0\n2 CANCEL b 2 100\n3 SURE c 3 250\n");
    // The second number in CondPara is the count that a task needs. Tasks 1 to 3 are the boxes,
    // for 2, 5 and 8 fights.
    table(
        "Fight1V1Task",
        "ID CondPara OrderReward Hierarchy Award AwardBoxNewTwo\n1 [0,2] [[0,1,1],[1,100,2],[2,100,3]] "
        "[[0,1],[10,2]] [[1,0,1,301,0,4],[2,0,2,4,0,50],[2,9,1,302,0,9]] [[1,2,303,0,1],[2,2,304,0,2]]\n2 "
        "[0,5] [] [] "
        "[] []\n3 [0,8] [] [] [] []\n11 [0,20] [] [] [] []\n12 [0] [] [] [] []\n");
    logIn();
    opens({206});
    ServerSwitchManager::setSwitch(76, true);
    // Requests from logging in would otherwise mix with those that a test checks.
    forgetSent();
  }
  // A season under way, with duels open since a minute ago and for ten more. The season ends one
  // second more than a day ahead, so a full day is still left although now is cut to whole
  // seconds.
  static msg::GS2U_GetOneFightRet record(int64_t fights = 3) {
    const int64_t now = int64_t(timer::time());
    return {
        .m_office = 2,
        .m_score = 120,
        .m_seasonEndTime = now + 86401,
        .m_activityStartTime = now - 60,
        .m_activityStopTime = now + 600,
        .m_fightCount = fights,
        .m_changedCount = 4};
  }
  // Plays the whole exchange in its order: the record opens the panel, and the panel then asks for
  // the tasks. Box 1 waits to be claimed with 4 of 2 fights, while boxes 2 and 3 fall short with 4
  // of 5 and 4 of 8.
  void open(bool again = false, int64_t fights = 3) {
    openScreen({}, again);
    sent<msg::U2GS_GetOneFightInfo>();
    receive(record(fights));
    tick();
    sent<msg::U2GS_GetOneFightRingAttainment>();
    receive(msg::GS2U_OneFightRingAttainmentRet{{{1, 4, 0}, {2, 4, 0}, {3, 4, 0}, {12, 1, 0}, {11, 25, 0}}});
  }
  // State 1 means that the search runs and 0 that it doesn't. The panel changes its buttons on
  // this answer, not on the press.
  void matches(int64_t state, int64_t code = 0) {
    receive(msg::GS2U_ChangeOneFightMatchStateRet{.m_result = code, .m_state = state});
  }
};

TEST_F(Duel, OpensOnceItIsAskedFor) {
  receive(record());
  EXPECT_FALSE(isOpen(panel));
  openScreen();
  // This later question has no screen, so its answer must not open the one asked for before.
  askStanding();
  receive(record());
  tick();
  EXPECT_FALSE(isOpen(panel)) << "asked again without a screen";
  bool isBack = false;
  openScreen([&] { isBack = true; });
  receive(record());
  tick();
  EXPECT_EQ(read(panel, "Standing/Office"), "Office: Cancel");
  EXPECT_EQ(read(panel, "Standing/Score"), "Score: 120");
  EXPECT_TRUE(sees(panel, "Standing/Left")) << "exactly one day";
  press(panel, "Btn_Quit");
  EXPECT_TRUE(isBack);
  receive(record());
  tick();
  EXPECT_FALSE(isOpen(panel));

  ServerSwitchManager::setSwitch(76, false);
  forgetSent();
  isBack = false;
  openScreen([&] { isBack = true; });
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isBack) << "whoever was sent here has closed their screen";
}

TEST_F(Duel, TheGuessGrowsWhileThePlayerWaits) {
  open();
  press(panel, "Btn_Match");
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 1);
  EXPECT_FALSE(sees(panel, "Btn_Cancel")) << "the server hasn't agreed yet";
  matches(1);
  // The guess starts at 30 seconds and grows by 30 each time the wait passes it. One more second
  // leads to 01:00, and the 31 after that go beyond the minute and lead to 01:30.
  tick(30);
  EXPECT_EQ(read(panel, "Waited"), "You have waited 00:31.");
  EXPECT_EQ(read(panel, "Guess"), "Expected wait: 00:30");
  tick(1);
  EXPECT_EQ(read(panel, "Guess"), "Expected wait: 01:00");
  tick(31);
  EXPECT_EQ(read(panel, "Guess"), "Expected wait: 01:30");

  forgetSent();
  detours::cover(100);
  EXPECT_TRUE(sentNothing()) << "it goes on beneath a question";
  matches(0);
  detours::uncover();
  EXPECT_TRUE(sees(panel, "Btn_Match")) << "it ended while the screen was hidden";
  press(panel, "Btn_Match");
  matches(1);
  forgetSent();
  press(panel, "Btn_Quit");
  tick();
  // Buttons/0 declines and the search goes on. Buttons/1 agrees to leave, which ends the search
  // and closes the panel.
  press("NewConfirm", "Buttons/0");
  EXPECT_TRUE(sees(panel, "Btn_Cancel"));
  press(panel, "Btn_Quit");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 0);
  EXPECT_FALSE(isOpen(panel));

  tick();
  forgetSent();
  // An answer can arrive after the player has left. It must be met with a cancel, or they would be
  // drawn into a fight.
  matches(1);
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 0) << "who has left doesn't fight";
  matches(0);
  EXPECT_TRUE(sentNothing());
  open();
  EXPECT_TRUE(sees(panel, "Btn_Match"));
}

TEST_F(Duel, WhoAgreesToLeaveOnceARivalIsFoundDoesntStayAway) {
  open();
  press(panel, "Btn_Match");
  matches(1);
  press(panel, "Btn_Quit");
  tick();
  // The rival is found while the question is still open, so agreeing now must not cancel anything.
  receive(msg::GS2U_OneFightMatchSucceed{});
  forgetSent();
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Duel, NobodyFightsWhoLooksAtTheRankingByNow) {
  open();
  press(panel, "Btn_Match");
  // The server stays silent for 11 seconds and agrees only once the ranking has taken the panel's
  // place. Unlike a question above the panel, this counts as having left, so the search is
  // cancelled.
  tick(11);
  press(panel, "Btn_Rank");
  tick();
  forgetSent();
  matches(1);
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 0);
  press("RankingMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(sees(panel, "Btn_Match"));
}

TEST_F(Duel, LooksForTheNextRivalOnceThePlayerAgrees) {
  open();
  // Both the button and its toggle must work. Switching on needs a yes first, while switching off
  // happens at once and leaves 0 for the next round.
  for (std::string_view hit : {"Btn_Auto", "Btn_Auto/Toggle"}) {
    press(panel, hit);
    EXPECT_EQ(PlayerPrefs::GetInt("1V1IsAutoMatch1"), 0);
    tick();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(PlayerPrefs::GetInt("1V1IsAutoMatch1"), 1);
    press(panel, hit);
    EXPECT_EQ(PlayerPrefs::GetInt("1V1IsAutoMatch1"), 0);
  }
}

TEST_F(Duel, ANewDayHasItsFightsAndBoxes) {
  // One second before midnight. The server's time and the headless clock are set together, so that
  // they agree when the ticks cross into the new day.
  const double late = timer::time() + double(timer::secondsToMidnight()) - 1;
  timer::set_cur_ser_time(late);
  headless::clock::set(late);
  open(false, 0);
  // Midnight passes here, and the open panel asks for the record and the tasks again by itself.
  tick(12);
  sent<msg::U2GS_GetOneFightInfo>();
  sent<msg::U2GS_GetOneFightRingAttainment>();
  receive(record(5));
  EXPECT_EQ(read(panel, "Fights"), "Left today: 5");
}

TEST_F(Duel, YesterdaysBoxesCallNobody) {
  auto isRed = [] {
    const auto& all = MainMenuEntry::all();
    return (*std::ranges::find(all, "OneFightBtn", [](auto* entry) { return entry->definition.name; }))
        ->definition.red();
  };
  receive(record());
  open();
  // Task 11 falls to 3 of 20, and the daily reward is claimed below. That leaves box 1, with 4 of
  // 2 fights, to light the entry until the day ends.
  receive(msg::GS2U_OneFightRingAttainmentRet{{{1, 4, 0}, {2, 4, 0}, {3, 4, 0}, {11, 3, 0}}});
  press(panel, "Btn_Quit");
  claimDaily();
  receive(msg::GS2U_GainOneFightDailyAwardRet{});
  EXPECT_TRUE(isRed());
  eventHub::emit(TimeManager::serverDayBegins);
  EXPECT_FALSE(isRed());
}

TEST_F(Duel, AFurtherFightIsCountedOnce) {
  open();
  press(panel, "Btn_Add");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(
      sent<msg::U2GS_SpecMapBuyNumberOfChallenges>(),
      (msg::U2GS_SpecMapBuyNumberOfChallenges{.m_type = 3, .m_buyNumber = 1}));
  // It must not end the wait for the purchase, or the answer below would not be counted.
  receive(msg::GS2U_GenErrorNotify{});  // this refusal answers another request
  // The same answer arrives twice, but the 3 fights of the record may only become 4.
  for (int i = 0; i < 2; ++i) receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 1});
  EXPECT_EQ(season()->m_fightCount, 4);
  EXPECT_EQ(season()->m_buyHistory, 1);
}

TEST_F(Duel, NobodyIsMatchedAtOtherTimesOrWithoutFights) {
  table("DailyActivityNew", "ID Openaction\n23 206\n");
  open(false, 0);
  press(panel, "Btn_Match");
  EXPECT_EQ(floatTexts(), "None are left today.");
  auto late = record();
  // A record that ended a second ago closes the duels. This reason is told now, although the
  // record has fights left.
  late.m_activityStopTime = int64_t(timer::time()) - 1;
  receive(late);
  press(panel, "Btn_Match");
  EXPECT_EQ(floatTexts(), "Daily 20:00 (not open now)");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Duel, BoxesAndTasksAreClaimedOnce) {
  receive(record());
  open();
  EXPECT_EQ(column(panel, "Boxes/List", "Text"), "Duels: 2|Duels: 5|Duels: 8");
  EXPECT_EQ(read(panel, "Boxes/Progress"), "Fights today: 4/8");
  EXPECT_TRUE(tasks()[0].waits());
  EXPECT_FALSE(tasks()[1].waits());
  // Variable 16 is the world's level, which chooses the rewards to show.
  receive(msg::GS2U_VariantDataSet{3, {{16, 150}}, {}});
  press(panel, "Boxes/List/0");
  tick();
  press("RewardGainOrPreview", "Sure");
  EXPECT_EQ(sent<msg::U2GS_GainOneFightRingAttainment>().m_attainmentDataID, 1);
  // A result other than 0 is a refusal, so the box can still be claimed.
  receive(msg::GS2U_GainOneFightRingAttainmentRet{.m_result = 4, .m_attainmentDataID = 1});
  EXPECT_TRUE(tasks()[0].waits()) << "refused";
  floatTexts();
  // The answer to this claim arrives while the box's window is open. Its button then has nothing
  // left to claim and must not send a second request.
  claim(1);
  press(panel, "Boxes/List/0");
  tick();
  receive(msg::GS2U_GainOneFightRingAttainmentRet{.m_attainmentDataID = 1});
  EXPECT_EQ(floatTexts(), "It is yours.");
  forgetSent();
  press("RewardGainOrPreview", "Sure");
  EXPECT_TRUE(sentNothing()) << "it was asked before that";
  EXPECT_FALSE(tasks()[0].waits());
  claimDaily();
  sent<msg::U2GS_GainOneFightDailyAward>();
  receive(msg::GS2U_GainOneFightDailyAwardRet{});
  EXPECT_TRUE(season()->m_isGetDayAward);
}

TEST_F(Duel, TheWorldsLevelAndTheTowerChooseTheRewards) {
  // A tier is a condition, a level and a result. At level 300 both {0, 200, 5} and {0, 1, 1} fit,
  // and the later one gives 1. {0, 1} is too short and {2, 1, 7} doesn't fit. Before a level is
  // known nothing fits, which gives 0.
  const List<List<int64_t>> tiers{{0, 200, 5}, {0, 1}, {0, 1, 1}, {2, 1, 7}};
  EXPECT_EQ(rewardTier(tiers), 0);
  receive(msg::GS2U_VariantDataSet{3, {{16, 300}}, {}});
  EXPECT_EQ(rewardTier(tiers), 1) << "the last that fits, not the highest";
  receive(msg::GS2U_VariantDataSet{3, {{16, 150}}, {}});
  auto items = [] {
    std::string all;
    for (const auto& cell : rewardsOf(1)) all += str(cell.m_itemId, "x", cell.m_itemNum, " ");
    return all;
  };
  // At level 150, [1,100,2] is the last tier of task 1 that fits, which gives 2. The tower gives 1
  // from [0,1], so the box row [1,2,303,0,1] adds item 303. The award row [2,0,2,4,0,50] adds 50
  // of money 4, shown as item 1004.
  EXPECT_EQ(items(), "303x1 1004x50 ");
}

TEST_F(Duel, AFightLeadsToTheNextOne) {
  receive(record());
  receive(msg::GS2U_OneFightSettleResult{});
  EXPECT_FALSE(isOpen(result)) << "the player isn't there";
  enter(ground);
  // An m_isWin of 0 is a victory. Office 9 has no row in Fight1V1Base, so the rival's office reads
  // None.
  receive(msg::GS2U_OneFightSettleResult{
      .m_isWin = 0, .m_winNum = 3, .m_score = 15, .m_office = 9, .m_playerName = "Tom"});
  EXPECT_EQ(read(result, "Title"), "Victory");
  EXPECT_EQ(read(result, "Streak"), "Wins in a row: 3");
  EXPECT_EQ(read(result, "Office"), "Cancel");
  EXPECT_EQ(read(result, "RivalOffice"), "None");
  // 250 for office 3, less the 120 of the record and the 15 just won.
  EXPECT_EQ(read(result, "Next"), "Score that the next office lacks: 115");
  EXPECT_EQ(read(result, "enemyPlayer/Name"), "Tom");
  // The new record already contains the 15 points. Adding them again would show 100.
  auto counted = record();
  counted.m_score += 15;
  receive(counted);
  tick();
  loseConnection();
  EXPECT_EQ(read(result, "Next"), "Score that the next office lacks: 115") << "the fight counts once";
  receive(record());
  // 120 + 200 is beyond the 250 needed, so the difference stops at 0 instead of going below it.
  receive(msg::GS2U_OneFightSettleResult{.m_score = 200});
  EXPECT_EQ(read(result, "Next"), "Score that the next office lacks: 0") << "it will follow";
  receive(msg::GS2U_OneFightOfficeChange{2, 3});
  EXPECT_EQ(read(result, "Office"), "OK");
  EXPECT_FALSE(sees(result, "Next")) << "there is none above";
  PlayerPrefs::SetInt("1V1IsAutoMatch1", 1);
  forgetSent();
  // After Fight1V1_QuitTime the screen asks for map 0, which leads out of the fight.
  tick(15);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  // A refused exit must not be tried again by the timer, which ten minutes of ticks show. Btn_Quit
  // can still ask once more.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  for (int minute = 0; minute < 10; ++minute) tick(60);
  EXPECT_TRUE(sentNothing()) << "who isn't let out stays as long as they like";
  press("FightOneOfficeChangePanel", "BG");
  press(result, "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  // Back in the city the panel is asked for again, and with 1V1IsAutoMatch1 set the search starts
  // without a press.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = city});
  tick();
  sent<msg::U2GS_GetOneFightInfo>();
  receive(record());
  tick();
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 1);

  matches(1);
  // Cancelling by hand outweighs the setting: when the panel comes back from a detour, no search
  // may start, although 1V1IsAutoMatch1 is still 1.
  press(panel, "Btn_Cancel");
  sent<msg::U2GS_ChangeOneFightMatchState>();
  matches(0);
  onADetour([this] { open(); });
  tick();
  EXPECT_TRUE(isOpen(panel));
  EXPECT_THROW(sent<msg::U2GS_ChangeOneFightMatchState>(), std::exception) << "the player had cancelled";
}

TEST_F(Duel, TheEndOfAFightLeavesTheNewOfficeToBeSeen) {
  enter(ground);
  // The new office arrives before the result. The result must not remove its notice, which the
  // last press still needs. No record was received, so the missing score can't be worked out.
  receive(msg::GS2U_OneFightOfficeChange{1, 2});
  receive(msg::GS2U_OneFightSettleResult{});
  EXPECT_TRUE(isOpen(result));
  EXPECT_FALSE(sees(result, "Next")) << "nobody has told the score";
  press("FightOneOfficeChangePanel", "BG");
}

TEST_F(Duel, AnOfficeIsTheFirstOrFollowsAnother) {
  constexpr std::string_view notice = "FightOneOfficeChangePanel";
  // An old office of 0 means that there was none, so the notice names only the new one and leaves
  // out Before.
  receive(msg::GS2U_OneFightOfficeChange{0, 1});
  EXPECT_EQ(read(notice, "Text"), "You hold your first office: Leave");
  EXPECT_FALSE(sees(notice, "Before"));
  press(notice, "BG");
  receive(msg::GS2U_OneFightOfficeChange{2, 3});
  EXPECT_EQ(read(notice, "Text"), "From Cancel to OK");
  EXPECT_TRUE(sees(notice, "Arrow"));
  EXPECT_FALSE(sees(notice, "First"));
}

}  // namespace
