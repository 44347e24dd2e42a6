/*
 * Tests the wheels of fortune, starting from a fixed noon. A wheel comes in steps: runs lists it,
 * so that the menu gets its button; pressing that button asks for its details; and tells brings
 * the details and the player's standing, which opens the screen for whoever asked. A draw then has
 * two separate answers: rouletteDrawResult settles the request, and rouletteItemMsg brings the
 * texts, which wait until the wheel stands still unless the animation is skipped. Further tests
 * cover the shop, envelopes, shares of the bowl and the ways into and out of the screens.
 */
#include "features/wheels/WheelManager.h"

#include "core/timer.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "headless/Clock.h"
#include "headless/EngineFlaws.h"
#include "headless/HostAnnouncements.h"
#include "host/GameDataManager.h"
#include "schema/DungeonManager.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/WheelManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace WheelManager;

namespace {

constexpr double noon = 1'700'049'600;  // on the 15th of November 2023
constexpr int64_t ticket = 2077, day = 86400;
constexpr std::string_view menu = "NewMainMenuPanel", panel = "rotaryPanel_3", shop = "RotaryShopPanel";

struct Wheels : InGame {
  Wheels() {
    at(noon);
    opens({87, 109, 86});
    for (int64_t number : {12, 27}) ServerSwitchManager::setSwitch(number, true);
    table(
        "Item",
        "ID Name ItemType BagType GetWay\n2077 Ticket 1 1 []\n78 Pearl 1 1 []\n79 Shell 1 1 []\n"
        "1011 Diamonds 0 0 []\n2001 Herb 0 0 [7]\n");
    tick(1);
    forgetSent();
  }
  void at(double now) {
    timer::set_cur_ser_time(now);
    headless::clock::set(now);
    tick();
  }

  // A wheel with a bit of everything, which tests alter where they need to. A turn costs one
  // ticket or 30 diamonds: the two entries of m_pro_list differ in m_program and so are
  // alternatives. Prize 4 is 750 hundredths of a percent, or 7.5%, of the bowl. m_sit_list gives
  // the places, with prize 4 at 0 and prize 1 at 2. Of the goods, the first can be had 3 times,
  // the second without limit, the third 9 times by all players together.
  static msg::RouletteRecord wheel(int64_t id, int64_t type = 1) {
    return {
        .m_id = id,
        .m_type = type,
        .m_teamType = 4,
        .m_title = str("Wheel ", id),
        .m_pic_list = {"8", "", "3"},
        .m_endTime = int64_t(noon) + 90 * day,
        .m_times = {1, 10},
        .m_pro_list = {{1, ticket, 1, 1}, {2, CurrencyType::diamonds, 30, 2}},
        .m_itemSp_list = {{.m_index = 4, .m_tp = 3, .m_p2 = 750}},
        .m_itemCom_list = {{.m_index = 1, .m_tp = 1, .m_p1 = 78, .m_p2 = 5}, {.m_index = 2, .m_tp = 1}},
        .m_sit_list = {4, 2, 1, 1},
        .m_changeInfo_list = {
            {.m_index = 1, .m_integral = 6, .m_changeTimes = 3, .m_item = {.m_tp = 1, .m_p1 = 78, .m_p2 = 2}},
            {.m_index = 2, .m_integral = 5, .m_item = {.m_tp = 1, .m_p1 = 79, .m_p2 = 1}},
            {.m_index = 3,
             .m_integral = 50,
             .m_changeTimes = 9,
             .m_isServer = 1,
             .m_item = {.m_tp = 2, .m_p1 = 11, .m_p2 = 4}}}};
  }
  void runs(const List<msg::RouletteRecord>& wheels) {
    receive(msg::GS2U_sendLookRoulette{wheels});
    tick(1);
  }
  void tells(const msg::RouletteRecord& wheel, const msg::RouletteStanding& standing = {}) {
    receive(msg::GS2U_sendRouletteInfo{{wheel}});
    receive(msg::GS2U_sendRouletteSaveInfo{{standing}});
    tick();
  }
  // Goes the whole way from the menu to the screen and takes out the request for details, so that
  // tests don't meet it later.
  void open(const msg::RouletteRecord& wheel, const msg::RouletteStanding& standing = {}) {
    runs({wheel});
    press(menu, wheel.m_title);
    EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, wheel.m_id);
    tells(wheel, standing);
  }
  void results(const List<std::string>& texts, int64_t id = 7) {
    receive(msg::GS2U_rouletteItemMsg{.m_id = id, .m_mix_list = texts});
  }
};

TEST_F(Wheels, OpensOnlyForWhomeverAskedForIt) {
  runs({wheel(5, 4), wheel(7), wheel(8, 6)});
  EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, 8);  // for its red dot
  press(menu, "Wheel 7");
  EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, 7);
  tells(wheel(8, 6), {.m_itemCount = 3});
  tells(wheel(5, 4));  // the player didn't ask for it
  EXPECT_FALSE(isOpen(panel));
  EXPECT_FALSE(isOpen("SlotMachinePanel"));
  // leftInStore goes by type, not by id: 6 is the type of wheel 8, and no wheel here has type 7.
  // The number is known although that wheel's screen wasn't opened.
  EXPECT_EQ(leftInStore(6), 3);
  EXPECT_EQ(leftInStore(7), 0);
  tells(wheel(7), {.m_itemCount = 6});
  EXPECT_EQ(read(panel, "Name"), "Wheel 7");
  tells(wheel(8, 6), {.m_itemCount = 4});
  EXPECT_EQ(read(panel, "Name"), "Wheel 7");
  EXPECT_EQ(read(panel, "Btn_Store"), "In store: 6");
  press(panel, "Btn_Quit");
  const auto isRed = [this] {
    tick(1);
    return headless::show().find("[Wheel 7] (!)") != std::string::npos;
  };
  // The screen was looked at a moment ago, so it is the 6 prizes in store that keep it red. With a
  // standing of 0 the red goes.
  EXPECT_TRUE(isRed()) << "its prizes wait";
  tells(wheel(7));
  EXPECT_FALSE(isRed());
  EXPECT_FALSE(isOpen(panel));
  press(menu, "Wheel 5");
  tells(wheel(5, 4));
  EXPECT_TRUE(isOpen("SlotMachinePanel"));
}

TEST_F(Wheels, EachThatRunsHasItsButton) {
  runs({wheel(7), wheel(9, 2), wheel(5, 4), wheel(6, 4)});
  for (const int64_t id : {9, 7, 6, 5}) {
    press(menu, str("Wheel ", id));
    EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, id);
    receive(msg::GS2U_sendRouletteInfo{});  // an empty answer: the wheel has ended
    tick(1);
  }
}

TEST_F(Wheels, StandInTheOrderOfTheirPlaces) {
  table("globalSetupText", "ID Param2\nZhuanPan_JuBaoPen_ItemID [[78,79]]");
  open(wheel(7));
  EXPECT_EQ(column(panel, "Prizes", "Item"), "|5|5");
}

TEST_F(Wheels, TellWhatTheBowlHolds) {
  open(wheel(7));
  EXPECT_FALSE(sees(panel, "InBowl"));
  EXPECT_FALSE(sees(panel, "Luck"));
  tells(wheel(7), {.m_salIntegral = 8000, .m_luckyIntegral = 12});
  EXPECT_EQ(read(panel, "InBowl"), "Points in the treasure bowl: 8000");
  EXPECT_EQ(read(panel, "Luck"), "Luck: 12");
}

TEST_F(Wheels, MoneyTakesThePlaceOfMissingTickets) {
  own(ticket, 3);
  open(wheel(7));
  press(panel, "Turn 1x");
  // Nothing has been answered yet, so the second press must not spend another ticket.
  press(panel, "Turn 1x");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 1);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_rouletteDrawResult{});
  EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, 7);

  // Ten turns need 10 tickets and 3 are there: the 7 missing ones at 30 diamonds make exactly 210.
  money(CurrencyType::diamonds, 210);
  press(panel, "Turn 10x");
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read("RotaryBuyAndUsePanel", "Item"), "7");
  press("RotaryBuyAndUsePanel", "AsksNoMore");
  press("RotaryBuyAndUsePanel", "Btn_Buy");  // the missing tickets, at 30 diamonds each
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 10);
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  floatTexts();
  EXPECT_TRUE(sentNothing());
  press(panel, "Turn 10x");
  EXPECT_FALSE(isOpen("RotaryBuyAndUsePanel"));
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 10);
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  floatTexts();

  // December 15 is the same day of the month as November 15. The wish not to be asked must be kept
  // with more than that number, or it would come back to life here. The wheel itself runs for 90
  // days and is still there.
  auto monthLater = timer::localDate();
  ++monthLater.month;
  timer::set_cur_ser_time(timer::timeOf(monthLater));
  press(panel, "Turn 10x");
  tick();
  EXPECT_TRUE(isOpen("RotaryBuyAndUsePanel")) << "on the same day of another month";
}

TEST_F(Wheels, WhoeverWantsToBeAskedNoMorePaysNoOtherPriceUnasked) {
  // Tries ten turns and tells whether they went out without a question. If one comes, back closes
  // it without buying, so the trial changes neither the money nor the earlier choice.
  auto turns = [this](const msg::RouletteRecord& it) {
    open(it);
    press(panel, "Turn 10x");
    tick();
    const bool asks = isOpen("RotaryBuyAndUsePanel");
    if (asks) {
      back();
    } else {
      EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 10);
      receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
      floatTexts();
    }
    press(panel, "Btn_Quit");
    return !asks;
  };
  money(CurrencyType::diamonds, 100'000);
  money(CurrencyType::boundDiamonds, 100'000);
  open(wheel(7));
  press(panel, "Turn 1x");
  tick();
  press("RotaryBuyAndUsePanel", "AsksNoMore");
  press("RotaryBuyAndUsePanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 1);
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  floatTexts();
  press(panel, "Btn_Quit");
  auto dearer = wheel(7), otherMoney = wheel(7);
  // Ten turns would cost 50,000, which the player has, so the question comes from the changed
  // price and not from a lack of money.
  dearer.m_pro_list[1].m_param2 = 5000;
  otherMoney.m_pro_list[1].m_param1 = CurrencyType::boundDiamonds;
  EXPECT_TRUE(turns(wheel(7)));
  EXPECT_FALSE(turns(wheel(9)));
  EXPECT_FALSE(turns(dearer));
  EXPECT_FALSE(turns(otherMoney));
  EXPECT_TRUE(turns(wheel(7)));

  // One less than 10 times 30. Though no question is due for this price, the game has to notice
  // the lack before it sends anything.
  money(CurrencyType::diamonds, 299);
  open(wheel(7));
  press(panel, "Turn 10x");
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "You can't pay that.");
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(Wheels, SomeCostTicketsAndMoney) {
  auto told = wheel(7);
  // Equal m_program values make the two entries one price, so a turn takes the ticket and 30
  // diamonds together; 29 are too few even with the ticket at hand.
  told.m_pro_list[1].m_program = told.m_pro_list[0].m_program;
  own(ticket, 1);
  money(CurrencyType::diamonds, 29);
  open(told);
  EXPECT_NE(read(panel, "Cost").find(" and "), std::string::npos);
  press(panel, "Turn 1x");
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("GainWayPanel"));
  back();
  money(CurrencyType::diamonds, 30);
  press(panel, "Turn 1x");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 1);
}

TEST_F(Wheels, EndWhileTheyShow) {
  open(wheel(7));
  own(ticket, 5);
  ServerSwitchManager::setSwitch(27, false);
  tick(1);
  EXPECT_ANY_THROW(press(panel, "Turn 1x")) << "it was switched off";
  ServerSwitchManager::setSwitch(27, true);
  // After the tick below about one second is left, and the turn is still sent. Its refusal arrives
  // when the wheel is already over and must be told all the same.
  at(noon + 90 * day - 2);
  tick(1);
  press(panel, "Turn 1x");
  at(noon + 90 * day);
  tick(1);
  EXPECT_TRUE(sees(panel, "Over"));
  EXPECT_ANY_THROW(press(panel, "Turn 1x"));
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  EXPECT_NE(floatTexts(), "") << "the last turn came too late";
  press(panel, "Btn_Quit");
  EXPECT_FALSE(isOpen(panel));
}

TEST_F(Wheels, AreRedUntilTheyWereSeenToday) {
  auto redWheel = [] { return headless::show().find("[Wheel 7] (!)") != std::string::npos; };
  runs({wheel(7)});
  EXPECT_TRUE(redWheel());
  open(wheel(7));
  press(panel, "Btn_Quit");
  auto red = wheel(7);
  red.m_isRed = 1;
  runs({red});  // the server calls it red, but the player has seen it
  const bool before = redWheel();
  at(noon + day);
  tick(1);
  EXPECT_FALSE(before);
  EXPECT_TRUE(redWheel());
  open(wheel(7));
  at(noon + 2 * day);
  eventHub::emit(TimeManager::newDay);
  tick(1);
  EXPECT_FALSE(redWheel()) << "they look on past midnight";
}

TEST_F(Wheels, ResultsRiseOnceItStandsStill) {
  open(wheel(7));
  List<std::string> three = {"First", "Second", "Third"};
  results(three);
  // The texts float up between 3.3 and 3.5 seconds after they came. The list on the panel follows
  // a little later and has the newest first.
  tick(3.3);
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(sees(panel, "Own"));
  tick(0.2);
  EXPECT_EQ(floatTexts(), "First|Second|Third");
  unseen([&] { tick(0.6); });
  EXPECT_EQ(read(panel, "Own"), "Third\nSecond\nFirst");

  List<std::string> many;
  // Of 3000 results the last 50, from 2950 to 2999, are shown: 49 separators stand between them,
  // and the panel lists the same 50.
  for (int64_t i = 0; i < 3000; ++i) many.push_back(str(i));
  press(panel, "SkipsAnimation");
  results(many);
  tick(0.2);
  const std::string risen = floatTexts();
  EXPECT_EQ(std::ranges::count(risen, '|'), 49);
  EXPECT_TRUE(risen.ends_with("2998|2999"));
  EXPECT_TRUE(read(panel, "Own").starts_with("2999\n2998\n"));
  EXPECT_TRUE(read(panel, "Own").ends_with("\n2950"));
}

TEST_F(Wheels, ALightStopsAtWhatWasDrawn) {
  open(wheel(7));
  auto lit = [this] {
    std::string places;
    for (int64_t i = 0; i < 3; ++i)
      if (sees(panel, str("Prizes/", i, "/Light"))) places += str(i);
    return places;
  };
  EXPECT_EQ(lit(), "");
  // Sends the request itself, because the number of turns decides how long the light runs: it has
  // stopped after 3.6 seconds for one turn and after 1.8 for ten.
  auto drawAndWait = [&](int64_t turns, int64_t index, double seconds) {
    send(msg::U2GS_rouletteDraw{7, turns});
    receive(msg::GS2U_rouletteDrawResult{.m_itemCom_list = {{.m_index = index}}});
    tick(seconds);
  };
  drawAndWait(1, 1, 3.6);
  EXPECT_EQ(lit(), "2");
  drawAndWait(10, 4, 1.8);
  EXPECT_EQ(lit(), "0") << "ten results are told sooner";
  press(panel, "SkipsAnimation");
  drawAndWait(1, 1, 0.1);
  EXPECT_EQ(lit(), "2");
}

TEST_F(Wheels, WhatAnOlderGameKeptIsStillThere) {
  const int64_t me = PlayerInfo::me().id;
  // Written oldest first and read newest first. New results join in front at once, before any time
  // passes, although the panel shows them later.
  for (std::string_view prize : {"Pearl", "Shell"}) GameDataManager::WriteRotarySelfData(me, 7, prize);
  open(wheel(7));
  EXPECT_EQ(read(panel, "Own"), "Shell\nPearl");
  results({"Herb", "Ticket"});
  EXPECT_EQ(
      GameDataManager::GetRotaryData(me, 7), (std::vector<std::string>{"Ticket", "Herb", "Shell", "Pearl"}));
}

TEST_F(Wheels, EachResultWaitsForTheEndOfItsOwnTurn) {
  open(wheel(7));
  // Counted from here, Tom's comes at 0 seconds, First at 2 and Second at 3. Each shows about four
  // seconds after its own arrival: at 4.1 there is Tom's alone, at 6.1 First, and at 7.1 Second as
  // well. A shared delay would bring them out together. The record of the bowl doesn't wait.
  receive(msg::GS2U_rouletteItemMsg{.m_id = 7, .m_isServer = 1, .m_mix_list = {"Tom's"}});
  tick(2);
  results({"First"});
  tick(1);
  results({"Second"});
  tick(1.1);
  EXPECT_EQ(read(panel, "Everybody"), "Tom's");
  receive(msg::GS2U_sendSarlaryRecord{.m_id = 7, .m_record_list = {{.m_name = "Eve", .m_gold = 5}}});
  tick();
  EXPECT_TRUE(sees(panel, "Bowl"));
  EXPECT_FALSE(sees(panel, "Own"));
  tick(2);
  EXPECT_EQ(read(panel, "Own"), "First");
  tick(1);
  EXPECT_EQ(read(panel, "Own"), "Second\nFirst");
}

TEST_F(Wheels, TheLatestResultStandsAboveWhateverIsSkipped) {
  open(wheel(7));
  // A message for everybody has its newest result first, whereas the player's own results come
  // oldest first.
  receive(msg::GS2U_rouletteItemMsg{.m_id = 7, .m_isServer = 1, .m_mix_list = {"Eve's", "Tom's"}});
  results({"First"});
  tick(1);
  // Skipping also releases what still waits. The second round of the loop, four seconds later,
  // makes sure that the delays already begun neither add nor move anything.
  press(panel, "SkipsAnimation");
  receive(msg::GS2U_rouletteItemMsg{.m_id = 7, .m_isServer = 1, .m_mix_list = {"Ada's"}});
  results({"Second"});
  for (int i = 0; i < 2; ++i, tick(4)) {
    tick(0.2);
    EXPECT_EQ(read(panel, "Everybody"), "Ada's\nEve's\nTom's");
    EXPECT_EQ(read(panel, "Own"), "Second\nFirst");
  }
}

TEST_F(Wheels, EverybodysResultsMakeRoomForEachOther) {
  open(wheel(7));
  receive(msg::GS2U_rouletteItemMsg{
      .m_id = 7,
      .m_isServer = 1,
      .m_mix_list = {"m1", "m2"},
      .m_sp_list = {"s1", "s2", "s3"},
      .m_com_list = {"c1"}});
  // Shown are the results of m_sp_list, then of m_com_list, then of m_mix_list. The limits come
  // with this message, and their 3 is for the specials: s0 pushes out s3, which joins the mixed
  // ones behind m0, while m2 drops off the end. Later s8 pushes out s2 and s9 pushes out s1, and
  // each goes to the front of the mixed ones, which then read s1, s2, m0, s3, m1.
  receive(msg::GS2U_rouletteItemMsg{
      .m_id = 7,
      .m_isServer = 1,
      .m_mix_list = {"m0"},
      .m_sp_list = {"s0"},
      .m_com_list = {"c0"},
      .m_limit_list = {2, 4, 3}});
  tick(4.1);
  EXPECT_EQ(read(panel, "Everybody"), "s0\ns1\ns2\nc0\nc1\nm0\ns3\nm1");
  for (auto special : {"s8", "s9"})
    receive(msg::GS2U_rouletteItemMsg{
        .m_id = 7, .m_isServer = 1, .m_sp_list = {special}, .m_limit_list = {2, 4, 3}});
  tick(4.1);
  EXPECT_EQ(read(panel, "Everybody"), "s9\ns8\ns0\nc0\nc1\ns1\ns2\nm0\ns3\nm1") << "what makes room is kept";
  EXPECT_FALSE(sees(panel, "Own"));
  EXPECT_EQ(floatTexts(), "");
}

TEST_F(Wheels, TheFirstResultsOfAllAreKeptWhole) {
  open(wheel(7));
  // Without m_limit_list nothing is cut, so all seven specials stay.
  receive(msg::GS2U_rouletteItemMsg{
      .m_id = 7, .m_isServer = 1, .m_mix_list = {"m"}, .m_sp_list = {"1", "2", "3", "4", "5", "6", "7"}});
  tick(4.1);
  EXPECT_EQ(read(panel, "Everybody"), "1\n2\n3\n4\n5\n6\n7\nm");
}

TEST_F(Wheels, PointsBuyWhatIsLeft) {
  // Good 1 was taken once out of 3, which leaves 2, and good 3 has used up its 9. The 20 points
  // would pay for three at 6 each, but Btn_Max stops at the 2 that are left.
  open(wheel(7), {.m_changeIntegral = 20, .m_change_list = {{1, 1}, {3, 9}}});
  press(panel, "Btn_Shop");
  tick();
  EXPECT_EQ(column(shop, "Goods", "Price"), "6|5|50");  // what is gone stands last
  EXPECT_EQ(column(shop, "Goods", "Left"), "Left: 2|As many as you like|Left for all: 0");
  press(shop, "Goods/0/Btn_Exchange");
  tick();
  press("PromotionExchangePanel", "Btn_Max");
  forgetSent();
  ServerSwitchManager::setSwitch(27, false);
  press("PromotionExchangePanel", "Btn_Buy");
  EXPECT_TRUE(sentNothing()) << "it was switched off";
  ServerSwitchManager::setSwitch(27, true);
  press("PromotionExchangePanel", "Btn_Buy");
  const auto request = sent<msg::U2GS_rouletteTake>();
  EXPECT_EQ(request.m_index, 1);
  EXPECT_EQ(request.m_num, 2);
  receive(msg::GS2U_rouletteTakeRet{{7, 1, 1, 2}});
  tick(1);
  EXPECT_EQ(read("CommonAnim", "Count"), "4");
}

TEST_F(Wheels, WhatIsBoughtStaysInItsPlaceInTheShop) {
  auto pearls = wheel(7);
  // All goods now hold the same item, cost 6 and can be had once. With just one to take, the
  // button sends the request directly and no amount is asked for.
  for (auto& good : pearls.m_changeInfo_list) good = {good.m_index, 6, 1, 0, 0, {.m_tp = 1, .m_p1 = 78}};
  open(pearls, {.m_changeIntegral = 20});
  press(panel, "Btn_Shop");
  tick();
  press(shop, "Goods/0/Btn_Exchange");
  EXPECT_EQ(sent<msg::U2GS_rouletteTake>().m_index, 1);
  receive(msg::GS2U_rouletteTakeRet{{7, 1, 1, 1}});
  tells(pearls, {.m_changeIntegral = 14, .m_change_list = {{1, 1}}});
  tick(1);
  press("CommonAnim", "BG");
  // Good 1 is sold out but keeps place 0 while the shop is open. Had it moved to the end, this
  // press would hit good 3.
  press(shop, "Goods/1/Btn_Exchange");
  EXPECT_EQ(sent<msg::U2GS_rouletteTake>().m_index, 2);
}

TEST_F(Wheels, WhoeverGoesOnFromTheirShopComesBackToIt) {
  // The herb's GetWay names jump 7, and that leads to function 182, so the row and the open
  // function are both needed to leave the shop.
  table("Jump", "ID OpenAction\n7 182\n");
  opens({87, 182});
  auto herbs = wheel(7);
  herbs.m_changeInfo_list = {{.m_index = 1, .m_integral = 6, .m_item = {.m_tp = 1, .m_p1 = 2001, .m_p2 = 2}}};
  open(herbs);
  press(panel, "Btn_Shop");
  tick();
  press(shop, "Goods/0/Icon/UIItem/Image1");
  goForItemAndBack();
  press(shop, "Btn_Quit");
  press(panel, "Btn_Quit");
}

TEST_F(Wheels, AnEnvelopeWaitsForTheTreasureBowl) {
  open(wheel(7));
  own(ticket, 2);
  press(panel, "Turn 1x");
  receive(msg::GS2U_rouletteDrawResult{.m_itemSp_list = {{.m_index = 4, .m_times = 2}}});
  // Two envelopes arrive during the turn and have to wait: at 1.5 seconds none shows, at 4.5 the
  // shares of the bowl do, and the later envelope, of 60, follows once those are closed.
  openEnvelope("S1[Tom]", 40, "3%");
  openEnvelope("S1[<b>Eve]", 60, "");
  tick(1.5);
  EXPECT_FALSE(isOpen("RotaryGetRedBagpanel"));
  tick(3);
  EXPECT_EQ(column("RotaryGetGoldpanel", "Shares", ""), "7.5% of it, 2x");
  press("RotaryGetGoldpanel", "Btn_Quit");
  tick();
  EXPECT_EQ(read("RotaryGetRedBagpanel", "Gold"), "Bound diamonds from the god of wealth: 60");
  press("RotaryGetRedBagpanel", "Btn_Quit");
  constexpr int64_t wealth = RedEnvelopes::ofWealth;
  receive(
      msg::GS2U_Red_EnvelopeNotify{{{.m_id = 4, .m_type = wealth, .m_sender_name = "Tom", .m_title = "7%"}}});
  // The name between the brackets links this answer to the news of Tom's envelope, whose title
  // holds the share. Even an answer that comes too late tells the 7%.
  receive(msg::GS2U_Red_Envelope_TakeRet{RedEnvelopes::tooLate, wealth, "S1[Tom]"});
  tick(1.1);
  EXPECT_EQ(read("RotaryGetRedBagpanel", "Gold"), "The god of wealth has nothing left.");
  EXPECT_NE(read("RotaryGetRedBagpanel", "Share").find("7%"), std::string::npos);
}

TEST_F(Wheels, AnEnvelopeOfTheGodOfWealthTellsWhatShareItComesFrom) {
  using RedEnvelopes::ofWealth, RedEnvelopes::tooLate;
  const msg::GS2U_Red_EnvelopeNotify news{
      .m_red_Envelope = {{.m_id = 4, .m_type = ofWealth, .m_sender_name = "Tom", .m_title = "7%"}}};
  receive(news);
  receive(msg::GS2U_Red_Envelope_TakeRet{.m_type = ofWealth, .m_sender_name = "S1[Tom]", .m_gold = 12});
  tick(1.1);
  EXPECT_EQ(read("RotaryGetRedBagpanel", "Gold"), "Bound diamonds from the god of wealth: 12");
  EXPECT_EQ(read("RotaryGetRedBagpanel", "Share"), "That is 7% of it.");
  press("RotaryGetRedBagpanel", "Btn_Quit");
  receive(
      msg::GS2U_Red_Envelope_TakeRet{.m_errorCode = tooLate, .m_type = ofWealth, .m_sender_name = "S1[Tom]"});
  tick(1.1);
  EXPECT_EQ(read("RotaryGetRedBagpanel", "Gold"), "The god of wealth has nothing left.");
  tick(4);
  receive(news);  // as after a lost connection
  EXPECT_EQ(
      std::ranges::count(headless::announcements(), "Sounds/speech/yd_76", &headless::HostAnnouncement::text),
      1);
}

TEST_F(Wheels, SharesThatAreWonWhileOthersShowComeAfterThem) {
  open(wheel(7));
  own(ticket, 2);
  headless::engineFlaws.screenSeconds = 0.75;
  auto wins = [this](int64_t times) {
    receive(msg::GS2U_rouletteDrawResult{.m_itemSp_list = {{.m_index = 4, .m_times = times}}});
  };
  press(panel, "Turn 1x");
  wins(2);
  tick(2);
  press(panel, "Turn 1x");
  tick(2.1);
  ASSERT_TRUE(isOpen("RotaryGetGoldpanel"));
  // Arrives while the shares of the first turn are still on the screen. Closing those must not
  // swallow the new ones, which have their own wait and show within 4.1 seconds.
  wins(3);
  press("RotaryGetGoldpanel", "Btn_Quit");
  tick(4.1);
  EXPECT_EQ(column("RotaryGetGoldpanel", "Shares", ""), "7.5% of it, 3x");
  headless::engineFlaws = {};
}

TEST_F(Wheels, TheLatestOfTheBowlShow) {
  open(wheel(7));
  List<msg::BowlRecord> records;
  for (int64_t i = 1; i <= 12; ++i) records.push_back({int64_t(noon) + 60 * i, str("P", i), i});
  receive(msg::GS2U_sendSarlaryRecord{7, records});
  const std::string shown = read(panel, "Bowl");
  EXPECT_EQ(std::ranges::count(shown, '\n'), 9);
  EXPECT_NE(shown.find("P12"), shown.npos);
  EXPECT_EQ(shown.find("P2 "), shown.npos);
  receive(msg::GS2U_sendSarlaryRecord{7});
  EXPECT_FALSE(sees(panel, "Bowl"));
}

TEST_F(Wheels, JumpsLeadToTheFirstOfAType) {
  runs({wheel(5), wheel(7, 2), wheel(9, 2)});
  bool isBack = false;
  // The argument is a type: 7 and 9 both have type 2, and the first in the list is asked for. The
  // callback has to run on each way out tried here: after quitting, when no such wheel runs, and
  // when the answer is empty.
  WheelManager::open(2, [&] { isBack = true; });
  EXPECT_EQ(sent<msg::U2GS_getRouletteInfo>().m_id, 7);
  tells(wheel(7, 2));
  press(panel, "Btn_Quit");
  EXPECT_TRUE(isBack);
  isBack = false;
  WheelManager::open(3, [&] { isBack = true; });
  EXPECT_TRUE(isBack);
  EXPECT_EQ(floatTexts(), "No wheel turns at the moment.");

  isBack = false;
  WheelManager::open(2, [&] { isBack = true; });
  receive(msg::GS2U_sendRouletteInfo{});  // an empty answer: the wheel has ended
  EXPECT_TRUE(isBack);
  EXPECT_EQ(floatTexts(), "No wheel turns at the moment.");
}

TEST_F(Wheels, SomeStandAmongThePromotions) {
  runs({wheel(8, 6), wheel(9, 9)});
  tells(wheel(8, 6), {.m_itemCount = 3});
  EXPECT_FALSE(sees(menu, "Wheel 9"));
  forgetSent();
  WheelManager::open(9);  // opens the promotions, as that wheel has no screen of its own
  EXPECT_THROW(sent<msg::U2GS_getRouletteInfo>(), std::logic_error);
  forgetSent();
  // Both jumps go to function 87. Their Pram2 is the type, 6 for wheel 8 and 7 for none that runs.
  table("Jump", "ID OpenAction Pram1 Pram2\n1 87 2 6\n2 87 1 7");
  int64_t left = 0, back = 0;
  UIJumpManager::jumpTo(1, {[&] { ++left; }, [&] { ++back; }});
  // The first callback runs on leaving, before the lists below have arrived; the second runs when
  // the player comes back.
  EXPECT_EQ(left, 1);
  receive(msg::GS2U_sendActivityBaseList{4});
  receive(msg::GS2U_sendActivityBaseListEx{4});
  receive(msg::GS2U_sendTop_activityInfo{});
  tick();
  ASSERT_TRUE(isOpen("PromotionCenterNewMainPanel"));
  forgetSent();
  tells(wheel(8, 6), {.m_itemCount = 5});
  EXPECT_EQ(read("PromotionNew_UseScore", "Btn_Store"), "In store: 5");
  // Inside the promotions the wheel is a page, so quitting belongs to the screen around it.
  EXPECT_FALSE(sees("PromotionNew_UseScore", "Btn_Quit"));
  for (auto [button, screen] :
       {std::pair("Btn_Shop", "RotaryShopPanel"),
        {"Btn_Store", "rotarystore"},
        {"Btn_Ranking", "RotaryRankingPanel"}}) {
    press("PromotionNew_UseScore", button);
    tick();
    press(screen, "Btn_Quit");
  }
  press("PromotionCenterNewMainPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("PromotionNew_UseScore"));
  EXPECT_EQ(back, 1);
  UIJumpManager::jumpTo(2, {[&] { ++left; }, [&] { ++back; }});
  EXPECT_EQ(back, 2);
  EXPECT_EQ(floatTexts(), "There is no such event now.");
}

TEST_F(Wheels, SparkleWhileTheGodOfWealthIsAbout) {
  auto sparkles = [] {
    const auto& all = MainMenuEntry::all();
    const auto entry =
        std::ranges::find(all, "RotaryBtn", [](const MainMenuEntry* one) { return one->definition.name; });
    return (*entry)->buttons()[0].effect;
  };
  runs({wheel(7)});
  EXPECT_FALSE(sparkles());
  bringGodOfWealth();  // who stays for half an hour
  EXPECT_TRUE(sparkles());
  open(wheel(7));
  EXPECT_FALSE(sparkles()) << "the player knows by now";
  EXPECT_TRUE(sees(panel, "Wealth"));
  // The half hour lasts until noon + 1800. An earlier end is nothing new, but 1900 prolongs the
  // visit, and the button sparkles again although the player has seen the first one.
  receive(msg::GS2U_WealthTime{int64_t(noon) + 1700});
  EXPECT_FALSE(sparkles());
  receive(msg::GS2U_WealthTime{int64_t(noon) + 1900});
  EXPECT_TRUE(sparkles());
  at(noon + 1901);
  tick(1);
  EXPECT_FALSE(sparkles());
  EXPECT_FALSE(sees(panel, "Wealth"));
}

TEST_F(Wheels, AreAskedForOnceTheSwitchesAreToldAnew) {
  receive(msg::GS2U_ActivityOpenList{{{12}, {27}}});
  sent<msg::U2GS_getLookRoulette>();
  // A single switch isn't a new list and must not cause another request.
  ServerSwitchManager::setSwitch(30, true);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ActivityOpenList{{{12}}});
  sent<msg::U2GS_getLookRoulette>();  // also if the switch of the wheels is off now
}

}  // namespace
