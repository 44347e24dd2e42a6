/*
 * Checks the trial that two partners fight together, along with its runs, its rewards and the card
 * that couples buy. Most tests receive server records, press buttons and compare what is sent,
 * shown or kept by CoupleTrialManager; those about waves speak to the MapRule of the trial and to
 * DungeonWays. Many of them deal with answers that are refused, come twice or arrive while a box
 * is open, so the order of records, ticks and presses is part of what they check. A time given to
 * tick() lets entries on the main menu catch up or waits end.
 */
#include "features/couples/trial/CoupleTrialManager.h"

#include "core/timer.h"
#include "schema/CoupleManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/player/Currencies.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

struct CoupleTrials : InGame {
  CoupleTrials() : InGame(40) {}
};

// Works without a player who is already in the game: each test has to call is() before anything
// that depends on level or money.
struct Trial : Game {
  Trial() {
    table("globalSetup", "ID Param\nCoupleFB_Gather 40\nCoupleFB_GatherMoney 10");
    text("CoupleFB_NewDesc38", "above {0}");
    SessionManager::beginSession();
  }
  void is(int64_t level, int64_t gold) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = level});
    receive(msg::GS2U_currency_list{{{CurrencyType::boundDiamonds, gold}}});
  }
};

TEST_F(Trial, MergesRunsWhenItCan) {
  using namespace CoupleTrialManager;
  is(40, 50);
  // None of the three runs is used yet, so all three could be merged.
  counts() = {0, 3};
  runs().merge = MergeableRuns::chosen;
  EXPECT_FALSE(runs().canMergeOrSays(true));  // level 40 isn't enough: it has to be higher
  EXPECT_EQ(floatTexts(), "above 40");
  runs().count = 3;
  // Merging three runs costs 10 for each run beyond the first. That makes 20, so 19 is one too few
  // and the next call has just enough.
  is(41, 19);
  EXPECT_FALSE(runs().canMerge());
  is(41, 20);
  EXPECT_TRUE(runs().canMerge());
  // Two of the three runs are used, and the one that is left can't make up the three that were
  // chosen.
  counts().m_fightCount = 2;
  EXPECT_FALSE(runs().canMerge());

  runs().merge = MergeableRuns::none;
  runs().askToMerge();
  // Not merging is told to the server as well, as a merge of one run.
  EXPECT_EQ(sent<msg::U2GS_mergeFightCount>().m_mergeTimes, 1);
}

TEST_F(CoupleTrials, RunsThatAreLeftLightTheMainMenu) {
  opens({195});
  auto isRed = [] { return MainMenuDotManager::dungeonsAreRed(); };
  // This record counts the runs that are left, unlike m_fightCount in GS2U_sendDungeonCoupleInfo,
  // which counts the used ones.
  receive(msg::GS2U_CopyMapFightCount{.m_coupleCount = 1});
  EXPECT_TRUE(isRed());
  receive(msg::GS2U_CopyMapFightCount{.m_coupleCount = 0});
  EXPECT_FALSE(isRed());
}

TEST_F(Trial, GivesByCareerAndLevel) {
  using namespace CoupleTrialManager;
  // The first number of a reward is its group, the second the career it is for, with 0 for
  // everybody. From level 50 on group 0 is given, from 80 on group 1. Out of 10000 the currency
  // has just 500, so it is possible but not sure.
  table(
      "QingLvShiLianAward",
      "ID Award OrderReward\n1901001 "
      "[[0,0,1,7001,1,0,10000],[1,0,1,7001,0,0,10000],[1,0,2,3,0,0,500],[1,9,1,7002,0,0,10000]] "
      "[[50,0],[80,1]]");
  auto items = [](const Gains& gains) {
    std::string ids;
    for (const auto& gain : gains) ids += str(gain.m_itemId, " ");
    return ids;
  };
  is(49, 0);
  // Rewards of both groups are listed, 7001 once although both have it, and 7002 not at all as it
  // is for another career.
  EXPECT_EQ(items(allRewards()), "7001 1003 ");
  EXPECT_EQ(items(sureRewards()), "") << "below the first group";
  is(79, 0);
  EXPECT_EQ(sureRewards()[0].m_bind, 1);
  is(80, 0);
  EXPECT_EQ(items(sureRewards()), "7001 ");
}

TEST_F(CoupleTrials, TheTrialOpensWithItsNewsButNotForCountsAlone) {
  const msg::GS2U_sendDungeonCoupleInfo news{.m_maxFightCount = 2};
  // Each of these asks for the counts alone and uses up one answer. Two asks therefore need two
  // answers before further news can open the screen.
  for (int i = 0; i < 2; ++i) CoupleTrialManager::askForTrial();
  for (int i = 0; i < 2; ++i) receive(news);
  tick();
  EXPECT_FALSE(isOpen("LoversDungeonPanel"));
  bool isBack = false;
  CoupleTrialManager::openTrial([&] { isBack = true; });
  receive(news);
  tick();
  receive(news);  // the same news again changes nothing
  tick();
  press("LoversDungeonPanel", "Btn_Quit");
  EXPECT_TRUE(isBack);
  // Nobody has asked for this one, so it opens the trial by itself, even after the player has left
  // it.
  receive(news);
  tick();
  EXPECT_TRUE(isOpen("LoversDungeonPanel"));
}

TEST_F(CoupleTrials, FurtherRunsCostMoreEachTimeAndHaveALimit) {
  table("vipFun", "ID tempVIP VIP0 VIP8\n3057 0 2 3");
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n32 1 0 20\n32 2 0 30");
  opens({64, 195, 139});
  receive(msg::GS2U_ActivityOpenList{{{50}}});
  money(CurrencyType::boundDiamonds, 100);
  CoupleTrialManager::openTrial();
  // The one run is used and one more has been bought today, so the next is the second to buy and
  // costs 30 instead of 20.
  receive(msg::GS2U_sendDungeonCoupleInfo{.m_maxFightCount = 1, .m_fightCount = 1, .m_buyFightCountDay = 1});
  tick();
  EXPECT_EQ(read("LoversDungeonPanel", "Price/UIItem/Count"), "30");
  forgetSent();
  press("LoversDungeonPanel", "Btn_Add");
  EXPECT_TRUE(sentNothing());
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(sent<msg::U2GS_buyDungeonFightCount>().m_times, 1);
  // The purchase is refused, so there is still no run when the player tries to enter.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 7});
  floatTexts();
  // Being alone and having no run are both told, and the box for buying opens. Leaving that box
  // still leads on to the search for a team.
  press("LoversDungeonPanel", "Btn_Enter");
  EXPECT_EQ(floatTexts(), "Only two go in together. Look for somebody here.|You have no run left today.");
  EXPECT_TRUE(isOpen("VipBuyCountPanel"));
  back();
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel")) << "others may go on without a run of their own";
}

TEST_F(CoupleTrials, WhoeverHasNoPartnerAsksNobody) {
  table("MonthCardLovers", "ID Intimacy Price\n1 520 [0,60]");
  CoupleTrialManager::openTrial();
  receive(msg::GS2U_sendDungeonCoupleInfo{.m_maxFightCount = 2});
  CoupleTrialManager::openCard();
  for (const int64_t partner : {0, 5}) {
    // Both screens have to follow the wedding news while they are open: the buttons come with a
    // partner and go with them.
    receive(msg::GS2U_WeddingInfo{.m_state = partner ? 2 : 0, .m_otherPlayerID = partner});
    tick();
    EXPECT_EQ(sees("LoversMonthCardPanel", "Btn_Buy"), partner != 0);
    EXPECT_EQ(sees("LoversMonthCardPanel", "Btn_Ask"), partner != 0);
  }
  press("LoversMonthCardPanel", "Btn_Quit");
  EXPECT_TRUE(sees("LoversDungeonPanel", "Btn_Ask"));
  receive(msg::GS2U_WeddingInfo{});
  tick();
  EXPECT_FALSE(sees("LoversDungeonPanel", "Btn_Ask"));
}

TEST_F(CoupleTrials, ARefusedPictureCanBeChosenAgain) {
  receive(msg::GS2U_sendChallengePic{{3, 4}});
  tick();
  // In the first round the server refuses and the panel stays, ready for another choice. In the
  // second nothing is refused, and it closes within the two seconds.
  for (bool refuses : {true, false}) {
    press("LoversMoqiPanel", "Pictures/1");
    EXPECT_EQ(sent<msg::U2GS_playerChoicePic>().m_pic_id, 4);
    if (refuses) receive(msg::GS2U_GenErrorNotify{});
    tick(2);
    EXPECT_EQ(isOpen("LoversMoqiPanel"), refuses);
  }
}

TEST_F(CoupleTrials, TheFallenAreThoseOfTheWave) {
  // Wave 1 has two monsters and wave 2 has three, which are the totals shown after the slash.
  table(
      "MapMonster",
      "MapID Wave Priority Monster\n1901001 1 1 [[9,1],[9,1]]\n1901001 2 1 [[9,1],[9,1],[9,1]]");
  const auto& trial = MapRule::of(MapAi::coupleTrial);
  trial.entered(CoupleTrialManager::mapID);
  trial.waves(5);
  tick();
  DungeonWays::tellKills(2);
  EXPECT_EQ(read("LoversBattleInfoPanel", "Kills"), "Fallen: 2/2");
  // This makes wave 2 the current one. The kills are told as a total over the whole trial, so of 3
  // the 2 from the first wave are taken off, and 1 is left.
  trial.waveOver(2);
  DungeonWays::tellKills(3);
  EXPECT_EQ(read("LoversBattleInfoPanel", "Kills"), "Fallen: 1/3");
  // After the map has loaded again, 4 still means 4 - 2 = 2. Then 1 is less than the last total,
  // so the count has started over: it is added to the 4, and 5 - 2 gives 3.
  for (auto [kills, shows] : {std::pair(4, "Fallen: 2/3"), {1, "Fallen: 3/3"}}) {  // 1: counted from 0 again
    CoupleTrialManager::CoupleTrialInfoPanel.Close();  // the connection is lost, and the map loads again
    trial.entered(CoupleTrialManager::mapID);
    trial.waveOver(2);
    tick();
    DungeonWays::tellKills(kills);
    EXPECT_EQ(read("LoversBattleInfoPanel", "Kills"), shows);
  }
}

TEST_F(CoupleTrials, ThePartnersCallStaysUntilTheTrialIsTold) {
  text("Lovers_AskedToBuy", "Buy runs");
  receive(msg::GS2U_sendInviteBuyGroupFightCount{});
  // A refusal leaves the partner's call on the menu, so the second round can press it again. Once
  // the trial has been told and opened, the call is used up.
  for (bool isTold : {false, true}) {
    tick(1);
    press("MainMenuPanelDy", "Buy runs");
    if (isTold) receive(msg::GS2U_sendDungeonCoupleInfo{.m_maxFightCount = 2});
    else receive(msg::GS2U_GenErrorNotify{});
    tick(1);
    EXPECT_EQ(isOpen("LoversDungeonPanel"), isTold);
  }
  press("LoversDungeonPanel", "Btn_Quit");
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "Buy runs"));
}

TEST_F(CoupleTrials, TheTrialTakesItsScreensAlongAndComesBackFromTheCard) {
  opens({255});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{197}}});
  bool isBack = false;
  CoupleTrialManager::openTrial([&] { isBack = true; });
  receive(msg::GS2U_sendDungeonCoupleInfo{.m_maxFightCount = 3});
  tick();
  toggle("LoversDungeonPanel", "Tog_Merge");
  EXPECT_TRUE(isOpen("MergeNumberPanel"));
  back();
  EXPECT_FALSE(isOpen("MergeNumberPanel"));
  // Hiding the panel and showing just its scene again is what another screen would do; the
  // background has to come back with it.
  CoupleTrialManager::CoupleTrialPanel.Hide();
  ScriptCallHost::TryShowUIScene("LoversDungeonPanel");
  tick();
  EXPECT_TRUE(isOpen("LoversDungeonBgPanel")) << "others had hidden them";
  press("LoversDungeonPanel", "Btn_Card");
  tick();
  press("LoversMonthCardPanel", "Btn_Quit");
  receive(msg::GS2U_sendDungeonCoupleInfo{.m_maxFightCount = 3});
  tick();
  // The detour to the card reopens the trial but keeps the way back from the first opening, which
  // is taken when the trial itself is left.
  EXPECT_FALSE(isBack);
  press("LoversDungeonPanel", "Btn_Quit");
  EXPECT_TRUE(isBack);
}

TEST_F(CoupleTrials, WavesMayBeToldBeforeThePlayerIsThere) {
  const auto& trial = MapRule::of(MapAi::coupleTrial);
  // The number of waves comes before the player has entered. Entering must not throw it away, or
  // the next news about a wave would have nothing to build on.
  trial.waves(5);
  trial.entered(CoupleTrialManager::mapID);
  trial.waveOver(2);
  EXPECT_EQ(CoupleTrialManager::waves().now, 2);
}

TEST_F(CoupleTrials, ACardGivesWhatWasNotTaken) {
  using namespace CoupleTrialManager;
  receive(msg::GS2U_CPMonthCardInfoSync{.m_expire_time = int64_t(timer::time()) + 9, .m_award_info = 2});
  EXPECT_TRUE(card().lasts() && card().tookOnce && !card().tookToday());
  receive(msg::GS2U_CPMonthCardAward{.m_award_type = 2});
  timer::set_cur_ser_time(timer::time() + 86400);  // it is tomorrow for the device, but not for the server
  tick();
  EXPECT_TRUE(card().tookToday());
  receive(msg::GS2U_CPMonthCardInfoSync{.m_award_info = 1});
  EXPECT_FALSE(card().lasts() || card().tookOnce || card().tookToday());

  receive(msg::GS2U_WeddingInfo{.m_state = 2, .m_otherPlayerID = 5});
  receive(msg::GS2U_CPMonthCardInfoSync{.m_expire_time = int64_t(timer::time()) + 9});
  receive(msg::GS2U_CPMonthCardRequest{.m_target = 1});
  receive(msg::GS2U_sendInviteBuyGroupFightCount{});
  // The partner is the same and just the ceremony has changed, so the card has to stay.
  receive(msg::GS2U_WeddingInfo{.m_state = 2, .m_otherPlayerID = 5, .m_ceremonyType = 1});
  EXPECT_TRUE(card().lasts());
  // Without a partner the card ends at once, though its time isn't up, and both requests leave the
  // menu.
  receive(msg::GS2U_WeddingInfo{});
  EXPECT_FALSE(card().lasts()) << "they have parted";
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A card for two?"));
  EXPECT_FALSE(sees("MainMenuPanelDy", "Runs for two"));
}

TEST_F(CoupleTrials, ACardThatIsBoughtIsAskedForNoMore) {
  table("MonthCardLovers", "ID Intimacy Price\n1 520 [0,60]");
  // This is exactly the price, so a lack of money can't be the reason why nothing is sent.
  money(CurrencyType::boundDiamonds, 60);
  forgetSent();
  receive(msg::GS2U_CPMonthCardRequest{.m_target = 1});
  tick(1);
  press("MainMenuPanelDy", "A card for two?");
  receive(msg::GS2U_CPMonthCardBuy{.m_target = 1});  // meanwhile the partner has bought the card
  // The box was opened before the news came and is still there, so its yes has to look at the card
  // again before it sends anything.
  press("ConfirmUI", "Btn_Sure");
  EXPECT_TRUE(sentNothing());
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A card for two?"));
}

TEST_F(CoupleTrials, WhoeverTapsTwiceToSeeTheCardBuysNone) {
  receive(msg::GS2U_WeddingInfo{.m_state = 2, .m_otherPlayerID = 5});
  table("MonthCardLovers", "ID Intimacy Price\n1 520 [0,60]");
  money(CurrencyType::boundDiamonds, 60);
  CoupleTrialManager::openCard({});
  tick();
  forgetSent();
  // The tap that was meant for opening the screen lands on the button to buy. It must not count,
  // while a separate press afterwards does.
  tapAgain("LoversMonthCardPanel", "Btn_Buy");
  EXPECT_TRUE(sentNothing());
  press("LoversMonthCardPanel", "Btn_Buy");
  sent<msg::U2GS_CPMonthCardBuy>();
}

TEST_F(CoupleTrials, WhoeverPaysForTheCardHasTheMoney) {
  table("MonthCardLovers", "ID Intimacy Price\n1 520 [0,60]");
  forgetSent();
  receive(msg::GS2U_CPMonthCardRequest{.m_target = 1});
  tick();
  // One less than the price of 60: the yes sends nothing, and the request stays on the menu to be
  // answered later.
  money(CurrencyType::boundDiamonds, 59);
  tick(1);
  press("MainMenuPanelDy", "A card for two?");
  press("ConfirmUI", "Btn_Sure");
  EXPECT_TRUE(sentNothing());
  money(CurrencyType::boundDiamonds, 60);
  tick();
  back();
  press("MainMenuPanelDy", "A card for two?");
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_CPMonthCardRequestResponse>().m_result, 1);
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A card for two?"));
  receive(msg::GS2U_CPMonthCardRequestResponse{.m_err_code = 7});
  tick(1);
  press("MainMenuPanelDy", "A card for two?");  // the server refused the yes: the player can answer again
  press("ConfirmUI", "Btn_Back");
  EXPECT_EQ(sent<msg::U2GS_CPMonthCardRequestResponse>().m_result, 2);
  // A no is final for the player: unlike the refused yes above, a refused no doesn't bring the
  // request back.
  receive(msg::GS2U_CPMonthCardRequestResponse{.m_err_code = 7});
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A card for two?"));
  CoupleTrialManager::buyCard();
  sent<msg::U2GS_CPMonthCardBuy>();
  // It must not be taken for the answer to the player's own purchase, which is still waiting. The
  // check for nothing sent below covers the press after this record as well.
  receive(msg::GS2U_CPMonthCardBuy{.m_target = 1});  // this tells that the partner has bought one
  CoupleTrialManager::buyCard();
  receive(msg::GS2U_CPMonthCardBuy{});
  CoupleTrialManager::buyCard();
  EXPECT_TRUE(sentNothing()) << "it isn't there yet";
  // The answer to a purchase doesn't yet bring the card. This record does, and from then on a
  // purchase can be sent again.
  receive(msg::GS2U_CPMonthCardInfoSync{.m_expire_time = 9});
  CoupleTrialManager::buyCard();
  sent<msg::U2GS_CPMonthCardBuy>();
  // Ends the last purchase with an error, so that the rounds below can buy again.
  receive(msg::GS2U_CPMonthCardBuy{.m_err_code = 7});

  // One bound diamond is missing, and the ten diamonds can make up for it. The player is asked
  // first, so nothing is sent before the box is answered.
  money(CurrencyType::boundDiamonds, 59);
  money(CurrencyType::diamonds, 10);
  tick(3);
  // In the first round the news of a card comes while the box is open, and the yes sends nothing.
  // The second round has no such news, and the same press buys.
  for (int64_t end : {20, 0}) {
    CoupleTrialManager::buyCard();
    tick();
    if (end) receive(msg::GS2U_CPMonthCardInfoSync{.m_expire_time = end});
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), end > 0) << "the partner has bought it meanwhile";
  }
}

}  // namespace
