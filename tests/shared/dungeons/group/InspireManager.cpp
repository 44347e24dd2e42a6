/*
 * Checks how inspiration is bought in a fight: by itself, by hand, free in a guided fight, and for
 * assistants. A purchase goes out as a message, and the next step waits for its answer, which the
 * tests give through DungeonWays. What the player already has is read from the fight's state, so a
 * test has to set that state before it gives the answer that relies on it. The automatic purchases
 * go through coins first and bound diamonds last, and they end for good on a refusal, a change of
 * map or a long silence.
 */
#include "schema/InspireManager.h"
#include "core/Module.h"
#include "core/timer.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/TeamManager.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/dungeons/group/InspireManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

constexpr int64_t me = 1, field = 2450001, sameDay = 2900002, guide = 2910004;

// Maps that sell inspiration twice for coins and once for bound diamonds.
struct Inspire : InGame {
  Inspire() {
    money(CurrencyType::coins, 100);
    money(CurrencyType::boundDiamonds, 50);
    text("Zdgw_text5", "It buys by itself.");
    text("Zdgw_text6", "No coins");
    text("Zdgw_text8", "No diamonds");
    text("DemonSquare_Desc75", "All bought");
  }
  void enter(int64_t mapId) {
    // The record of the last fight would otherwise count as purchases on the new map.
    headless::fight().inspired[me] = {};
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId});
    tick(0.5);
  }
  // The wish is stored per player and map, so it has to be there before the map is entered.
  void wish(int64_t mapId) { PlayerPrefs::SetInt(str("AutoInspire", me, mapId), 1); }
  // Index 1 is the purchase for coins and 2 the one for bound diamonds.
  int64_t bought() { return sent<msg::U2GS_dungeons_inspire_buy>().m_index; }
  // The second argument is the result: 0 is success, and other numbers refuse.
  static void succeeds() { DungeonWays::tellInspireBought(me, 0); }
};

TEST_F(Inspire, AllIsBoughtByItself) {
  wish(field);
  enter(field);
  EXPECT_EQ(bought(), 1);
  EXPECT_TRUE(sentNothing()) << "one follows the other";
  DungeonWays::openInspire();
  EXPECT_EQ(floatTexts(), "It buys by itself.");
  succeeds();
  EXPECT_EQ(bought(), 1);
  DungeonWays::tellInspireBought(2, 0);  // for another player
  EXPECT_EQ(bought(), 2);
  succeeds();
  EXPECT_TRUE(sentNothing());
  DungeonWays::openInspire();
  tick();
  EXPECT_TRUE(isOpen("InspirePanel"));
}

TEST_F(Inspire, ALostConnectionBuysNothingAnew) {
  wish(field);
  enter(field);
  EXPECT_EQ(bought(), 1);
  // The three purchases are still 1, 1, 2, as without the loss: the chain asks again for the step
  // that got no answer, then goes on, rather than starting from the top.
  headless::scene().reconnected = true;
  enter(field);
  EXPECT_EQ(bought(), 1) << "nobody answers the first any more";
  succeeds();
  EXPECT_EQ(bought(), 2);
  succeeds();
  // This time the chain was complete before the connection was lost, so there is nothing to take
  // up again.
  headless::scene().reconnected = true;
  enter(field);
  EXPECT_FALSE(InspireManager::isAutoInspiring());
}

TEST_F(Inspire, ItEndsWhereItCantGoOn) {
  wish(field);
  // One run costs 20 coins. With 19 the coin purchases are passed over with a message, and the
  // chain goes straight to the diamonds.
  money(CurrencyType::coins, 19);
  enter(field);
  EXPECT_EQ(floatTexts(), "No coins");
  EXPECT_EQ(bought(), 2);
  money(CurrencyType::coins, 100);
  enter(field);
  EXPECT_EQ(bought(), 1);
  DungeonWays::tellInspireBought(me, 5);
  EXPECT_TRUE(floatTexts().ends_with(": 5"));  // it has no text here
  EXPECT_FALSE(InspireManager::isAutoInspiring());
  enter(field);
  EXPECT_EQ(bought(), 1);
  enter(guide);  // the purchase on the last map got no answer
  succeeds();
  EXPECT_TRUE(sentNothing());
  // The price grows with the merged runs: six of them cost 6 * 20 = 120 coins, more than the 100
  // at hand, and the 50 bound diamonds don't suffice either.
  headless::fight().mergeTimes = 6;
  enter(field);
  EXPECT_EQ(floatTexts(), "No coins|No diamonds") << "for six runs";
}

TEST_F(Inspire, ARefusedPurchaseLeavesItToThePlayer) {
  wish(field);
  enter(field);
  EXPECT_EQ(bought(), 1);
  // This error doesn't say which request it refuses. The chain gives up once its answer has stayed
  // out for some seconds, and the panel opens for the player again.
  receive(msg::GS2U_GenErrorNotify{7});
  tick(11);
  DungeonWays::openInspire();
  tick();
  EXPECT_TRUE(isOpen("InspirePanel"));
}

TEST_F(Inspire, ItsQuestionTakesNoOthersPlace) {
  // Too few bound diamonds but plenty of diamonds: the last step may be paid with those, though
  // not without asking.
  money(CurrencyType::boundDiamonds, 5);
  money(CurrencyType::diamonds, 1000);
  wish(field);
  enter(field);
  succeeds();
  forgetSent();
  CommonNotice::askToConfirm("Leave?", {});
  tick();
  succeeds();
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Leave?") << "whoever says yes now doesn't mean diamonds";
  // Once the other question is answered, the chain's own one can take the window, and a yes there
  // buys with index 2.
  press("NewConfirm", "Buttons/0");
  tick(1);
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(bought(), 2);

  enter(guide);
  enter(field);
  succeeds();
  succeeds();
  // The chain's question stands open for half a minute without an answer. That ends the chain, so
  // it no longer keeps the player from the panel.
  tick(31);
  DungeonWays::openInspire();
  tick();
  EXPECT_TRUE(isOpen("InspirePanel")) << "nobody has answered";
}

TEST_F(Inspire, SomeMapsDoSoOnceADay) {
  wish(sameDay);
  enter(sameDay);
  EXPECT_EQ(bought(), 1);
  enter(sameDay);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Inspire, ThePlayerBuysOne) {
  enter(field);
  // Two merged runs double the price to 2 * 20 = 40 coins. The colour tells whether the player can
  // pay: green with 100 coins, red with 39.
  headless::fight().mergeTimes = 2;
  DungeonWays::openInspire();
  tick();
  EXPECT_EQ(read("InspirePanel", "Left/Text_ConsumeLeft"), "<color=#00F000>40</color>");
  money(CurrencyType::coins, 39);
  tick();
  EXPECT_EQ(read("InspirePanel", "Left/Text_ConsumeLeft"), "<color=#F00000>40</color>");
  money(CurrencyType::coins, 40);
  press("InspirePanel", "Left/Btn_InspireLeft");
  press("InspirePanel", "Left/Btn_InspireLeft");
  EXPECT_EQ(sent<msg::U2GS_dungeons_inspire_buy>().m_merged_times, 2);
  EXPECT_TRUE(sentNothing()) << "a second tap";
  // The message after a success reads this record, so it has to be set first. An addition of 1550
  // is shown as 15 percent: hundredths of a percent, with the rest cut off. Two coin purchases are
  // the limit, which the next press runs into.
  headless::fight().inspired[me] = {.bought = {2, 0}, .addition = 1550, .buffId = 7};
  text("BuffAttributeName7", "Attack ");
  succeeds();
  EXPECT_EQ(floatTexts(), "You gain Attack <color=#00F000>+15%</color>");
  press("InspirePanel", "Left/Btn_InspireLeft");
  EXPECT_EQ(floatTexts(), "All bought");
  money(CurrencyType::boundDiamonds, 0);
  press("InspirePanel", "Right/Btn_InspireRight");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
}

TEST_F(Inspire, AGuidedFightGivesItFree) {
  enter(guide);
  GuidedInspireManager::markButtonSeen();
  GuidedInspireManager::countRevival();
  EXPECT_EQ(GuidedInspireManager::damagePercent(), 153);
  DungeonWays::openGuidedInspire();
  tick();
  press("InspirePanel", "Right/Btn_InspireRight");
  // The free purchase adds ten points at once and on the client alone, since no message goes out.
  // Entering a map again puts the percentage back to 100.
  EXPECT_EQ(GuidedInspireManager::damagePercent(), 163);
  floatTexts();
  press("InspirePanel", "Right/Btn_InspireRight");
  EXPECT_EQ(floatTexts(), "All bought");
  EXPECT_TRUE(sentNothing());
  enter(guide);
  EXPECT_EQ(GuidedInspireManager::damagePercent(), 100);
}

TEST_F(Inspire, AssistantsHaveTheirOwn) {
  text("AutoExport1737", "None left");
  enter(field);
  DungeonWays::openAssistInspire();
  tick();
  EXPECT_EQ(
      read("AssistInspirePanel", "Text_AllLCon"),
      "<Item size=38 style=1 cfgid=1001><color=#00F000>0</color>");
  press("AssistInspirePanel", "Btn_AllLInspire");
  EXPECT_EQ(floatTexts(), "None left") << "without any";
  press("AssistInspirePanel", "Btn_Close");

  receive(msg::GS2U_CurrentTeamNofity{
      {.m_team_id = 5,
       .m_team_leader = me,
       .m_team_member = {{.m_id = me}, {.m_id = 9, .m_enter_time = 1}}}});
  headless::fight().inspired[9] = {};
  DungeonWays::openAssistInspire();
  tick();
  forgetSent();
  press("AssistInspirePanel", "Btn_AllRInpire");
  tick();
  // The runs change between the question and the yes, so the price has to be worked out again when
  // the yes comes.
  headless::fight().mergeTimes = 6;
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing()) << "the player was asked about one run, and can't pay for six";
  headless::fight().mergeTimes = 1;
  for (int taps = 0; taps < 2; ++taps) press("AssistInspirePanel", "Btn_AllRInpire");
  EXPECT_EQ(sent<msg::U2GS_dungeons_inspire_buy_all>().m_index, 2);
  EXPECT_TRUE(sentNothing()) << "a second tap";
  // A refusal has to release the button too, otherwise the one tap that failed would block it for
  // the rest of the fight.
  DungeonWays::tellAllInspired(5);
  press("AssistInspirePanel", "Btn_AllRInpire");
  EXPECT_EQ(sent<msg::U2GS_dungeons_inspire_buy_all>().m_index, 2) << "the server has refused the first";
  for (int taps = 0; taps < 2; ++taps) press("AssistInspirePanel", "Members/0/Btn_LInspire");
  EXPECT_EQ(sent<msg::U2GS_dungeons_inspire_buy>().m_objectId, 9);
  EXPECT_TRUE(sentNothing()) << "a second tap for one assistant";
}

TEST_F(Game, PotionsAreUsedOrBoughtWhereTheMapAllowsThem) {
  // The last number of an entry is 1 where the potion stays on offer without any in the bag. So
  // 5001 gets no row, 5002 has one because the bag holds it, and 5004 can be bought.
  table("Mapsetting", "ID MapAi UseExpWater\n7 25 [[0,5003,1],[0,5001,0],[0,5002,0],[0,5004,1]]");
  table("Item", "ID UseType UseParam1 BagType\n5001 0 71 1\n5002 0 71 1\n5003 0 71 1\n5004 0 71 1");
  table("BuffBase", "ID Name AttrPara\n71 x [[301,0,5000]]");
  text("DemonSquare_Desc37", "Experience{0}");
  SessionManager::beginSession();
  headless::scene().mapId = 7;
  receive(msg::GS2U_item_bag_change{
      .m_bag_type = 1,
      .m_capacity = 9,
      .m_update_item_list = {
          {.m_id = 30, .m_cfg_id = 5003, .m_amount = 2}, {.m_id = 20, .m_cfg_id = 5002, .m_amount = 1}}});
  CommonNotice::DemonSquareUseExpBuffPanel.Open({});
  tick();
  EXPECT_EQ(column("DemonSquareUseExpBuffPanel", "Ts_Content", "Btn_UseExpBuff/Text"), "Use|Use|Buy");
  receive(msg::GS2U_item_bag_change{
      .m_bag_type = 1,
      .m_capacity = 9,
      .m_update_item_list = {{.m_id = 40, .m_cfg_id = 5004, .m_amount = 1}}});  // what was bought comes
  tick();
  EXPECT_EQ(column("DemonSquareUseExpBuffPanel", "Ts_Content", "Btn_UseExpBuff/Text"), "Use|Use|Use");
  press("DemonSquareUseExpBuffPanel", "Ts_Content/0/Btn_UseExpBuff");
  // The first row is 5002, though the map lists 5003 first.
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 20);
  EXPECT_FALSE(isOpen("DemonSquareUseExpBuffPanel"));
}

TEST_F(InGame, TheExperienceOfAMinuteIsToldEachMinute) {
  text("AutoString_Text6", "{0} a minute");
  CommonNotice::ExpEfficiencyPanel.Open();
  tick();
  headless::fight().gainExp = 900;
  // After the tick 59 seconds have passed, one too few for a rate. The change of coins that
  // follows must not bring the text up early either.
  headless::fight().since = timer::time() - 58;
  tick(1);
  receive(msg::GS2U_currency_list{{{CurrencyType::coins, 5}}});  // the player earns coins with each kill
  tick();
  EXPECT_FALSE(sees("ExpEfficiencyPanel", "Text"));
  // The tick makes it 90 seconds, and 900 * 60 / 90 = 600 a minute.
  headless::fight().since = timer::time() - 89;
  tick(1);
  EXPECT_EQ(read("ExpEfficiencyPanel", "Text"), "<color=#00F000>600</color> a minute");
}

}  // namespace
