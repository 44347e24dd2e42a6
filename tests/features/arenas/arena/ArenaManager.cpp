/*
 * Plays a ladder of ranked rivals against scripted server messages. Depending on the rival's
 * strength and rank, a challenge becomes a fight, a direct win or a sweep, and the tests follow it
 * from the press over the question to the request and the result panel. The counts of fought,
 * bought and additionally allowed challenges arrive in separate messages, so many tests are about
 * news that comes late or while a question is open. Requests and floating texts have to be read or
 * forgotten before the next check, as they pile up until then.
 */
#include "features/arenas/arena/ArenaManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/GameDataManager.h"
#include "host/LayerUtils.h"
#include "schema/ArenaManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/OpenWindow.h"
#include "tests/LoggedIn.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

namespace {

using namespace ArenaManager;

constexpr std::string_view panel = "ArenaMainPanel", result = "ArenaFightResultPanel";

// Mira has rank 120 and a battle value of 52000. She beats rivals below 26000 without a fight.
struct Arena : LoggedIn {
  Arena() {
    table("ExpDistribution", "ID ArenaFight\n60 20000\n");
    // Row 3010 holds the challenges of a day and 3009 the further ones for sale: 5 and 2 without
    // VIP, 9 and 4 with VIP 5.
    table("vipFun", "ID VIP0 VIP5\n3010 5 9\n3009 2 4\n");
    table("globalSetup", "ID Param\nArena_FreshTime 10\nArena_Award_Time 75600\n");
    // The price depends on how many were bought before: 20 for the first, 30 for the second, 50
    // for the third.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n24 1 0 20\n24 2 0 30\n24 3 0 50\n");
    table(
        "Arena",
        "RankType Order Rank DayAward MonsterID MonsterPara\n1 100 1 [] 9001 [[71]]\n2 100 1 [] 9002 "
        "[[72]]\n1 120 1 [[1,4,30],[2,1100,2]] 0 []\n");
    table("globalSetupText", "ID Param Param2\nJjc_ms 0 [[3,5]]\nArenaNoticeTime 0 [[30,10],[0]]\n");
    table("vipLevelNew", "ID NeedExp\n4 10\n5 50\n");
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n120001 9 1\n3 18 1\n");
    logIn();
    opens({6});
    receive(msg::PlayerBaseInfo{
        .m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 60, .m_battleValue = 52000});
  }
  void ranked(int64_t rank, List<msg::ArenaRival> rivals = {}) {
    receive(msg::GS2U_ArenaPlayerInfo{
        .m_rankNumber = rank, .m_lastRank = 120, .m_rankType = 2, .m_playerList = std::move(rivals)});
  }
  void open() {
    openLadder();
    tick();
    ranked(120, {easy, tom, {.m_rankNumber = 120, .m_player = {.m_player_id = 1, .m_name = "Mira"}}});
    forgetSent();
  }
  // Index 72 counts the challenges fought and 73 those bought. Bought ones raise what is allowed
  // only once index 129 of type 1 says so.
  void used(int64_t challenges, int64_t bought = 0) {
    receive(msg::GS2U_VariantDataSet{2, {{72, challenges}, {73, bought}}, {}});
  }
  // The question opens in the next frame, so it takes a tick before its second button can be
  // pressed.
  void sure() {
    tick();
    press("NewConfirm", "Buttons/1");
  }
  // The rival easy has neither ID nor name and is shown with a name from the tables; 25999 is just
  // below half of 52000.
  const msg::ArenaRival easy{.m_rankNumber = 100, .m_player = {.m_battle_value = 25999}},
      tom{.m_rankNumber = 80, .m_player = {.m_player_id = 7, .m_name = "Tom", .m_battle_value = 90000}};
};

TEST_F(Arena, ShowsThreeRivalsAndWhoNeedsNoFight) {
  open();
  EXPECT_EQ(read(panel, "Rank"), "My rank: 120");
  EXPECT_EQ(column(panel, "Rivals", "Name"), "Goblin king|Tom|Mira");
  EXPECT_EQ(column(panel, "Rivals", "Rank"), "Rank 100|Rank 80|Rank 120");
  EXPECT_FALSE(sees(panel, "Rivals/2/Btn_Challenge")) << "that is the player";
  const Node figure = headless::findScreen(panel).child("Rivals/1/Model").children().at(0);
  EXPECT_EQ(headless::widget(figure).renderLayer, LayerUtils::Named("UI3D"))
      << "it stands behind the buttons";
  press(panel, "Rivals/1/Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterArena>().m_rankNumber, 80);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
  floatTexts();

  press(panel, "Rivals/0/Btn_Challenge");
  ranked(120, {{.m_rankNumber = 100, .m_player = {.m_player_id = 8, .m_battle_value = 25999}}});
  sure();
  EXPECT_TRUE(sentNothing()) << "somebody else stands there by now";
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
  open();
  press(panel, "Rivals/0/Btn_Challenge");
  EXPECT_TRUE(sentNothing()) << "asks first";
  sure();
  EXPECT_EQ(sent<msg::U2GS_ArenaDirectWin>().m_rankNumber, 100);
  receive(msg::GS2U_ArenaDirectWinRet{.m_result = 3});
  EXPECT_EQ(read(panel, "Rank"), "My rank: 120");
  floatTexts();
  press(panel, "Rivals/0/Btn_Challenge");
  tick();
  // Ticking this box skips the question from now on, so the sweep further down is sent by the
  // press alone.
  toggle("NewConfirm", "Toggle");
  sure();
  sent<msg::U2GS_ArenaDirectWin>();
  receive(msg::GS2U_ArenaDirectWinRet{.m_rankNumber = 100});
  EXPECT_EQ(read(panel, "Rank"), "My rank: 100");

  ranked(90, {easy});
  press(panel, "Rivals/0/Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_MopUpArena>().m_rankNumber, 100) << "whoever stands below keeps the rank as it is";
  ranked(90, {{.m_rankNumber = 95, .m_player = {.m_name = "Bo", .m_battle_value = 26000}}});
  tapAgain(panel, "Rivals/0/Btn_Challenge");
  EXPECT_TRUE(sentNothing()) << "another one stands there by now";
  press(panel, "Rivals/0/Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterArena>().m_rankNumber, 95) << "exactly twice as strong isn't enough";
}

TEST_F(Arena, ChallengesOfTheDayRunOut) {
  open();
  used(4);
  EXPECT_EQ(read(panel, "Count"), "Challenges left: 1");
  used(5);
  press(panel, "Rivals/1/Btn_Challenge");
  EXPECT_EQ(floatTexts(), "No challenges are left today.");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_VariantDataSet{1, {{129, 2}}, {}});
  EXPECT_EQ(challengesLeft(), 2);
  // With the 2 allowed additionally, 5 + 2 - 9 is -2, and 2 - 3 purchases is -1. The counts aren't
  // cut off at zero, so a test for equality with 0 would miss these cases.
  used(9, 3);
  EXPECT_EQ(challengesLeft(), -2);
  EXPECT_EQ(purchasesLeft(), -1);
}

TEST_F(Arena, ALentVipGivesNoFurtherChallengesButSellsThem) {
  table("vipFun", "ID tempVIP VIP0 VIP5 VIP6\n3010 1 5 9 12\n3009 1 2 4 7\n");
  table("vipLevelNew", "ID NeedExp\n5 50\n6 90\n");
  receive(msg::GS2U_VipInfoSync{
      .m_lv = 5, .m_expire_time = 4'000'000'000, .m_lv_tmp = 6, .m_expire_time_tmp = 4'000'000'000});
  EXPECT_EQ(std::pair(challengesLeft(), purchasesLeft()), (std::pair<int64_t, int64_t>(9, 4)));
  open();
  // The own level 5 gives the 9 challenges and the lent level 6 the 7 purchases: 9 + 7 = 16
  // fights, and 7 times the first price of 20 is 140.
  press(panel, "Btn_Sweep");
  tick();
  EXPECT_EQ(
      read("NewConfirm", "Content"),
      "Sweep all? Fights: 16.\nFurther runs: 7 for <Item size=30 style=1 cfgid=1000>140");
}

TEST_F(Arena, AFightTellsHowFarThePlayerRose) {
  open();
  press(panel, "Rivals/1/Btn_Challenge");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 120001});
  tick();
  // The result panel has one cell per coin type and shows the last amount of coin 4, which is 50.
  // ArenaRankBreakPanel adds up m_proCoinList instead: 100 + 50 = 150.
  receive(msg::GS2U_FightArenaResult{
      .m_isWin = 1,
      .m_newRank = 80,
      .m_coinList =
          {{.m_type = 4, .m_amount = 100}, {.m_type = 99, .m_amount = 7}, {.m_type = 4, .m_amount = 50}},
      .m_exp = 900,
      .m_proCoinList = {{.m_type = 4, .m_amount = 100}, {.m_type = 4, .m_amount = 50}}});
  tick();
  EXPECT_EQ(read(result, "Rise"), "40");
  EXPECT_EQ(read(result, "enemyPlayer/Name"), "Tom");
  EXPECT_EQ(column(result, "Rewards/Items", "Count"), "50|7");
  forgetSent();
  tick(8);
  EXPECT_EQ(read("ArenaRankBreakPanel", "Before/Num"), "120");
  EXPECT_EQ(column("ArenaRankBreakPanel", "Rewards/Items", "Count"), "150");
  press("ArenaRankBreakPanel", "BG");
  tick();

  press(panel, "Btn_Quit");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0) << "out of the arena is into the city";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103016});
  tick();
  EXPECT_TRUE(isOpen(panel)) << "there is still something to go on from";
}

TEST_F(Arena, AFightThatChangesNoRankIsNoRise) {
  open();
  press(panel, "Rivals/0/Btn_Challenge");
  sure();
  receive(msg::GS2U_ArenaDirectWinRet{.m_rankNumber = 100});
  EXPECT_FALSE(sees(panel, "Rivals/2/Btn_Challenge")) << "that is still the player, on the rank before";
  // The rank is already 100 when this result comes, yet the rise is 120 - 100 = 20, because it
  // counts from the rank held before the challenge.
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 100});
  tick();
  EXPECT_EQ(read(result, "Rise"), "20");
  press(result, "Btn_Quit");

  ranked(100, {{.m_rankNumber = 110, .m_player = {.m_name = "Bo", .m_battle_value = 50000}}, easy, tom});
  press(panel, "Rivals/0/Btn_Challenge");
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 100});
  tick();
  EXPECT_EQ(read(result, "Rise"), "0");
}

TEST_F(Arena, ALostConnectionShowsNoResultThatThePlayerHasSeen) {
  // Shows the result of a sweep and closes it; a reconnect after that must not bring it back.
  auto sweeps = [this] {
    open();
    ranked(90, {easy, tom});
    press(panel, "Rivals/0/Btn_Challenge");
    sure();
    receive(msg::GS2U_MopUpArenaResult{{{}}});
    tick();
    press(result, "Btn_Quit");
  };
  enter(3);  // a map that isn't the arena's
  sweeps();
  press(panel, "Btn_Quit");
  loseConnection();
  EXPECT_FALSE(isOpen(result));

  enter(120001);
  // This result is still open when the connection breaks, so unlike a closed one it has to return.
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 80});
  tick();
  loseConnection();
  EXPECT_TRUE(isOpen(result));
  press(result, "Btn_Quit");
  sweeps();
  loseConnection();
  EXPECT_FALSE(isOpen(result));
  press(panel, "Btn_Quit");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0) << "the way out";
}

TEST_F(Arena, AResultNamesWhomItIsAbout) {
  open();
  ranked(90, {easy, tom});
  press(panel, "Rivals/0/Btn_Challenge");
  sure();
  sent<msg::U2GS_MopUpArena>();
  // Two challenges now wait for their results at once. Both kinds of result have to find their own
  // rival, or the sweep would name Tom, who was challenged last.
  press(panel, "Rivals/1/Btn_Challenge");
  sent<msg::U2GS_EnterArena>();
  receive(msg::GS2U_MopUpArenaResult{{{}}});
  tick();
  EXPECT_EQ(read(result, "enemyPlayer/Name"), "Goblin king");
  press(result, "Btn_Quit");
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 80});
  tick();
  EXPECT_EQ(read(result, "enemyPlayer/Name"), "Tom");
  press(result, "Btn_Quit");
  press(panel, "Btn_Quit");
  // A result is still shown after the player left, but closing it must not reopen the arena.
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 70});
  tick();
  press(result, "Btn_Quit");
  EXPECT_FALSE(isOpen(panel)) << "the player has left";
}

TEST_F(Arena, ASweepShowsItsResultWhateverCoversTheArena) {
  open();
  ranked(90, {easy, tom});
  press(panel, "Rivals/0/Btn_Challenge");
  sure();
  unseen([this] { receive(msg::GS2U_MopUpArenaResult{{{}}}); });
  tick();
  EXPECT_TRUE(isOpen(result));
}

TEST_F(Arena, TheFirstRankToldIsNoRiseButTheFirstWonIs) {
  ranked(50);
  receive(msg::GS2U_FightArenaResult{.m_isWin = 1, .m_newRank = 50});
  tick();
  EXPECT_EQ(read(result, "Rise"), "0");
  press(result, "Btn_Quit");
  ranked(0);
  receive(msg::GS2U_FightArenaResult{});
  tick();
  EXPECT_EQ(read(result, "Rank/Num"), "none");
  press(result, "Btn_Quit");
  // There was no rank before, so the rise can't be a difference: 0 - 500 would be negative. The
  // new rank itself is shown instead.
  receive(msg::GS2U_FightArenaResult{
      .m_isWin = 1, .m_newRank = 500, .m_proCoinList = {{.m_type = 4, .m_amount = 100}}});
  tick();
  EXPECT_EQ(read(result, "Rise"), "500");
  press(result, "Btn_Quit");
  EXPECT_EQ(read("ArenaRankBreakPanel", "Before/Num"), "none");
}

TEST_F(Arena, AllIsSweptOnceTheRestIsPaid) {
  open();
  EXPECT_FALSE(sees(panel, "Btn_Sweep"));
  receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_expire_time = 4'000'000'000});
  tick(1);
  press(panel, "Btn_Sweep");
  EXPECT_EQ(floatTexts(), "You need VIP 5.");
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 4'000'000'000});
  // 9 - 7 = 2 challenges are left and 4 - 1 = 3 can be bought, which makes 5 fights. One was
  // bought before, so the price is the 30 of step 2, three times: 90.
  used(7, 1);
  press(panel, "Btn_Sweep");
  tick();
  EXPECT_EQ(
      read("NewConfirm", "Content"),
      "Sweep all? Fights: 5.\nFurther runs: 3 for <Item size=30 style=1 cfgid=1000>90")
      << "each costs as much as the next one";
  money(0, 89);
  forgetSent();
  sure();
  EXPECT_TRUE(sentNothing()) << "too poor";
  tick();
  back();
  money(0, 90);
  press(panel, "Btn_Sweep");
  used(8, 1);  // the server tells this while the question is open
  sure();
  EXPECT_EQ(sent<msg::U2GS_buyArenaFightCount>().m_count, 3);
  press(panel, "Btn_Quit");  // the sweep goes on without the screen
  receive(msg::GS2U_buyArenaFightCount{});
  receive(msg::GS2U_VariantDataSet{2, {{73, 4}}, {}});
  EXPECT_TRUE(sentNothing()) << "what was bought doesn't count yet";
  // This is the message that the sweep waits for. Now 9 + 3 - 8 = 4 runs are left, one fewer than
  // the question said, because one was fought meanwhile.
  receive(msg::GS2U_VariantDataSet{1, {{129, 3}}, {}});
  const auto sweep = sent<msg::U2GS_OneKeyMopUp>();
  EXPECT_EQ(sweep.m_type, 2);
  EXPECT_EQ(sweep.m_times, 4);
  receive(msg::GS2U_HelperMopUpRet{.m_exp = 9});
  EXPECT_EQ(floatTexts(), "You don't have enough of it.|The runs are swept.");

  receive(msg::GS2U_buyArenaFightCount{});
  EXPECT_TRUE(sentNothing()) << "a plain purchase sweeps nothing";
}

TEST_F(Arena, NoFightsAreSoldThatLeaveNoneToSweep) {
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 4'000'000'000});
  money(0, 900);
  open();
  // With 10 fought the count left is -1 and nothing is offered; with 9 it is 0 and the purchases
  // still give runs.
  for (const int64_t fought : {10, 9}) {  // nine are allowed by now: the player had a higher VIP level before
    used(fought, 1);
    press(panel, "Btn_Sweep");
    tick();
    EXPECT_EQ(isOpen("NewConfirm"), fought == 9);
    EXPECT_EQ(floatTexts(), fought == 9 ? "" : "Nothing is left to sweep today.");
  }
}

TEST_F(Arena, ASweepIsAskedAboutAnewOnceFightsWereBought) {
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 4'000'000'000});
  money(0, 900);
  open();
  used(7, 1);
  press(panel, "Btn_Sweep");
  tick();
  // A purchase from elsewhere turns the offer of 3 runs for 30 each into 2 for 50 each. The first
  // confirmation must therefore ask again instead of buying, and the second one takes the new
  // offer.
  used(7, 2);
  forgetSent();
  sure();
  EXPECT_TRUE(sentNothing());
  sure();
  EXPECT_EQ(sent<msg::U2GS_buyArenaFightCount>().m_count, 2);
}

TEST_F(Arena, NobodyBuysAtTheOldPriceBeforeTheNewCountIsThere) {
  receive(msg::GS2U_VipInfoSync{.m_lv = 5, .m_expire_time = 4'000'000'000});
  money(0, 500);
  opens({6, 64});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 50}}});
  open();
  auto buy = [this] {
    press(panel, "Btn_Add");
    tick();
    press("VipBuyCountPanel", "Buy");
  };
  buy();
  sent<msg::U2GS_buyArenaFightCount>();
  receive(msg::GS2U_buyArenaFightCount{});
  // The purchase is confirmed but the new count isn't there, so the price shown would still be the
  // 20 of the first step. Buying again has to wait for used(0, 1), which raises it to 30.
  buy();
  EXPECT_TRUE(sentNothing());
  press(panel, "Btn_Add");
  tick();
  const std::string before = read("VipBuyCountPanel", "CostGold/Image/Text");
  used(0, 1);
  tick();
  EXPECT_NE(read("VipBuyCountPanel", "CostGold/Image/Text"), before) << "the question follows";
  press("VipBuyCountPanel", "Buy");
  sent<msg::U2GS_buyArenaFightCount>();
}

TEST_F(Arena, ADetourLeadsBackToWhereThePlayerCameFrom) {
  bool isBack = false;
  openLadder([&] { isBack = true; });
  tick();
  press(panel, "Btn_Ranking");
  EXPECT_FALSE(isOpen(panel));
  back();
  EXPECT_TRUE(isOpen(panel));
  press(panel, "Btn_Quit");
  EXPECT_TRUE(isBack);
}

TEST_F(Arena, OthersComeAfterAWhile) {
  open();
  press(panel, "Btn_Refresh");
  sent<msg::U2GS_ArenaRefreshTarget>();
  // The countdown starts one above the 10 of Arena_FreshTime, so the button still does nothing
  // after 10 seconds and works after 11.
  EXPECT_EQ(read(panel, "Btn_Refresh"), "11 s");
  tick(10);
  press(panel, "Btn_Refresh");
  EXPECT_TRUE(sentNothing());
  tick(1);
  press(panel, "Btn_Refresh");
  sent<msg::U2GS_ArenaRefreshTarget>();
}

TEST_F(Arena, TheDeviceKeepsTheLastFights) {
  const int64_t now = int64_t(timer::time());
  // A record holds time, name, type, new rank and player ID, in the order of the stored text
  // below. Two with the same time and ID count as one and the first is kept: Twice gives way to
  // Bob, and the second Anna to the first.
  auto told = [this](List<msg::ArenaRecord> records) {
    receive(msg::GS2U_ArenaPlayerInfo{.m_rankNumber = 5, .m_historyList = std::move(records)});
  };
  told({{now - 59, "<color=#00FF00>Anna</color>\n", 12, 0, 8}});
  told(
      {{now - 3541, "Bob;m_time=1", 1, -7, 3},
       {now - 3541, "Twice", 1, 1, 3},
       {now - 59, "Anna", 1, 9, 8},
       {now, "Eve", 5, -2, 9}});
  const std::string old = str("m_time=", now - 86401, ";m_playerName=Tom;m_type=2;m_newRank=-4;m_playerID=7");
  GameDataManager::WriteChallengeData(1, old);  // by an older version of the game
  GameDataManager::WriteChallengeData(1, "what is this");
  open();
  press(panel, "Btn_Report");
  EXPECT_EQ(
      column("ArenaReportPanel", "List", "Text"),
      "Eve took your rank|<color=#00FF00>Anna</color> took your rank|You beat Bob;m_time=1 and took their "
      "rank|You lost to Tom");
  // Ages are rounded up: 59 seconds make 1 minute, 3541 seconds make 60 minutes and so 1 hour, and
  // 86401 seconds begin a second day.
  EXPECT_EQ(column("ArenaReportPanel", "List", "Age"), "Just now|1 min ago|1 h ago|2 d ago");
  EXPECT_EQ(column("ArenaReportPanel", "List", "Num"), "-2|0|7|");

  List<msg::ArenaRecord> many;
  for (int64_t later = 1; later <= 120; ++later) many.push_back({now + later, "Ann", 1, 1, 3});
  // 100 records are kept, the newest last. In the second round the 20 oldest come again and must
  // not push out newer ones.
  for (int i = 0; i < 2; ++i) told(many);  // the server goes on telling those that had to make room
  const auto kept = GameDataManager::ReadChallengeDatas(1);
  EXPECT_EQ(kept.size(), 100);
  EXPECT_EQ(kept.back(), str("m_time=", now + 120, ";m_playerName=Ann;m_type=1;m_newRank=1;m_playerID=3"));
  EXPECT_FALSE(contains(kept, old));
}

TEST_F(Arena, TheStripRemindsOfTheRewards) {
  // A midnight in UTC plus 21 hours, the 75600 of Arena_Award_Time. ArenaNoticeTime counts minutes
  // before it, 30 being 1800 seconds. The helper lets one more second pass, so 1802 becomes 1801
  // and is too early, while 1800 becomes 1799 and shows.
  constexpr double settlement = 1'772'409'600 + 21 * 3600;
  int reminders = 0;
  const Subscription hears = eventHub::subscribe("RefreshArenaShow", [&] { ++reminders; });
  auto shows = [&](double before) {
    timer::set_cur_ser_time(settlement - before);
    headless::clock::set(settlement - before);
    tick(1);
    return column("MainMenuPanelDy", "Entries", "TimeText").find("21:00") != std::string::npos;
  };
  EXPECT_FALSE(shows(1802));
  OpenWindow::armAll();
  EXPECT_TRUE(shows(1800));
  EXPECT_EQ(reminders, 1);
  EXPECT_TRUE(shows(600));
  EXPECT_FALSE(shows(0));
  EXPECT_GE(reminders, 3);
}

TEST_F(Arena, EachRankHasItsReward) {
  // A band ends one before the Rank of the next row: 4 and 11 give 4 to 10, 11 and 101 give 11 to
  // 100. The short entry [9] in the reward of rank 120 is passed over, which leaves the counts 30
  // and 2.
  table(
      "Arena",
      "RankType Order Rank DayAward\n1 1 1 [[1,4,50]]\n1 2 2 []\n1 3 3 []\n1 4 4 []\n1 11 11 [[1,2001,3]]\n1 "
      "101 101 []\n1 120 120 [[1,4,30],[9],[2,300,2]]\n");
  open();
  press(panel, "Btn_Reward");
  EXPECT_EQ(
      column("ArenaRewardPanel", "Bands/List", "Range"),
      "|||Ranks 4 to 10|Ranks 11 to 100|Rank 101 and below");
  EXPECT_EQ(read("ArenaRewardPanel", "Rank/Num"), "120");
  EXPECT_EQ(column("ArenaRewardPanel", "Rewards/Items", "Count"), "30|2");
  List<int64_t> items;
  for (Node cell : headless::findScreen("ArenaRewardPanel").child("Rewards/Items").children())
    items.push_back(headless::widget(cell.child("Image2")).itemIcon);
  // A currency is shown as item 1000 plus its number: 4 becomes 1004 and 300 becomes 1300.
  EXPECT_EQ(items, (List<int64_t>{1004, 1300})) << "currencies";
  EXPECT_EQ(read("ArenaRewardPanel", "Time"), "Every day at 21:00 each rank is rewarded.");
}

}  // namespace
