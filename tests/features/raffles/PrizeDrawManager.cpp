/*
 * Plays the server of two raffles, prizeRaffle and luckyRaffle, and checks their chances, costs,
 * limits, animation, stores and news. The fixture holds one CloudInfo that a test changes and then
 * sends; the type of the message decides which raffle takes it. The wheel with its costs and
 * places comes in a message of its own and belongs to the shop by the id 7. A draw is a request
 * and a result, and the tests give the result before they draw again.
 */
#include "features/raffles/PrizeDrawManager.h"

#include "core/timer.h"
#include "features/raffles/LuckyDrawManager.h"
#include "headless/Clock.h"
#include "headless/Screens.h"
#include "host/SFXManager.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "screens/detours.h"
#include "shared/guides/GuideManager.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"

using PrizeDrawManager::prizeRaffle;

namespace {

// start is a whole number of days, 20454 * 86400, so that start + 86400 is a midnight in UTC. The
// personal limit holds until limitEnds, and the shop lasts until end.
constexpr int64_t start = 1767225600, limitEnds = start + 1000, end = start + 5000, ticket = 1100032;
constexpr std::string_view panel = "CloudPurchasePanel";

struct Draws : InGame {
  Draws() {
    table(
        "Item",
        "ID Name BagType\n5 Herb 1\n6 Egg 1\n105 Leaf 1\n106 Root 1\n1001 Coins 0\n1011 Diamonds 0\n1100032 "
        "Ticket 1\n");
    text("YunGouText13", "{0}%");
    text("YunGouText8", "{0}Draw {1}");
    text("YunGouText1", "x{0}");
    receive(msg::GS2U_ActivityOpenList{{{200}, {212}}});
    // Value 13 tells that the player has recharged. Without it function 258 stays locked, as the
    // first test shows.
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{13, 3}}});
    opens({258, 268});
    at(start + 10);
    // A player may draw 12 times before limitEnds. m_display_pro describes the chance in
    // hundredths of a percent: 1% at the first draw, 50% at the eleventh, and from there up to
    // 100% at the hundredth.
    info.m_shop_info = {
        .m_roulette_id = 7,
        .m_start_time = start,
        .m_end_time = end,
        .m_limit_before = limitEnds,
        .m_server_limit = 100,
        .m_personal_limit = 12,
        .m_display_pro = {100, 11, 5000, 100},
        .m_item_info = {{6}}};
  }
  // Sets the server's time and the clock of the device together, so that nothing sees two
  // different times.
  void at(int64_t time) {
    timer::set_cur_ser_time(double(time));
    headless::clock::set(double(time));
  }
  // Copies info into the part that Sync shares with CloudInfo; what Sync adds keeps its defaults.
  // The receiver sees a change of info only after another call.
  template <class Sync>
  void tells() {
    Sync sync;
    static_cast<msg::CloudInfo&>(sync) = info;
    receive(sync);
  }
  // Tells the shop, opens the screen, tells the shop again and then sends the wheel. With tickets
  // or diamonds at 0 that way to pay isn't offered at all. Requests made on the way are forgotten,
  // so a test sees just its own.
  void opensShop(int64_t tickets = 1, int64_t diamonds = 30) {
    tells<msg::GS2U_CloudShopInfoSync>();
    prizeRaffle.Open();
    tells<msg::GS2U_CloudShopInfoSync>();
    // The ring shows the places in the order of m_sit_list: prize 1 stands at the second place,
    // and prize 3 at the third.
    msg::RouletteRecord wheel{.m_id = 7, .m_endTime = end, .m_sit_list = {2, 1, 3}};
    if (tickets) wheel.m_pro_list.push_back({1, ticket, tickets, 1});
    if (diamonds) wheel.m_pro_list.push_back({0, 11, diamonds, 2});
    for (int64_t place : {1, 2, 3})
      wheel.m_itemCom_list.push_back({.m_index = place, .m_tp = 1, .m_p1 = 4 + place});
    receive(msg::GS2U_sendRouletteInfo{{wheel}});
    forgetSent();
  }

  msg::CloudInfo info;
};

TEST_F(Draws, ShowWhateverTheServerTellsFirst) {
  // Takes back the value 13 that the fixture has sent, so that it comes last here, after the
  // functions and the shop.
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 1});
  receive(msg::GS2U_sendCloseFuncIDList{{258, 268}});
  tells<msg::GS2U_CloudShopInfoSync>();
  EXPECT_TRUE(GuideManager::isLocked(258)) << "nothing was recharged";
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 1, .m_info_list = {{13, 3}}});
  EXPECT_FALSE(GuideManager::isLocked(258));
}

TEST_F(Draws, TheChanceRisesWithTheDraws) {
  // Between two points the chance rises evenly and is rounded up: 6 draws give 1 + 49 * 5 / 10 =
  // 25.5, and 50 draws give 50 + 50 * 39 / 89 = 71.9101, shown as 71.92.
  for (auto [bought, chance] :
       {std::pair{0, "0"}, {1, "1"}, {6, "25.5"}, {11, "50"}, {50, "71.92"}, {100, "100"}}) {
    info.m_personal_buy = bought;
    opensShop();
    EXPECT_EQ(read(panel, "Chance"), str(chance, "%")) << bought;
  }
  // With three numbers instead of four there is no curve to follow, and the chance reads 0%.
  info.m_shop_info.m_display_pro = {100, 11, 5000};
  opensShop();
  EXPECT_EQ(read(panel, "Chance"), "0%");
}

TEST_F(Draws, CostWhatThePlayerWasTold) {
  money(0, 5), money(11, 900);
  for (const int64_t price : {400, 40}) {  // the price when the player agrees
    auto costs = [this](int64_t price) {
      receive(msg::GS2U_sendRouletteInfo{
          {{.m_id = 7, .m_endTime = end, .m_pro_list = {{0, 0, price, 2}}, .m_sit_list = {1}}}});
    };
    opensShop();
    costs(40);
    press(panel, "Btn_Many");
    tick();
    // The price changes between the question and the answer. At 400 the player's yes was given to
    // another price, so nothing may be sent; at 40 it still holds.
    costs(price);
    forgetSent();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), price == 400);
  }
}

TEST_F(Draws, ManyAreAsManyAsTheLimitAllows) {
  money(11, 100000);
  // With 5 of 12 bought the button offers the 7 that are left. With 12 it reads 10, but a press
  // only shows a text. A count beyond the limit, 30, draws 10 as if there were no limit.
  for (auto [bought, many] : {std::pair{5, "7"}, {12, "10"}, {30, "10"}}) {
    info.m_personal_buy = bought;
    opensShop(0);
    EXPECT_EQ(read(panel, "Btn_Many"), str("Draw ", many)) << bought;
    floatTexts();
    press(panel, "Btn_Many");
    EXPECT_EQ(floatTexts().empty(), bought != 12);
    if (bought == 12) continue;
    EXPECT_EQ(sent<msg::U2GS_rouletteDraw>(), (msg::U2GS_rouletteDraw{7, bought == 5 ? 7 : 10}));
    // A result that isn't 0 still answers the request, so none is open when the next case presses
    // the button.
    receive(msg::GS2U_rouletteDrawResult{.m_result = 4207});
  }
  info.m_personal_buy = 5;
  opensShop(0);
  // The limit falls while the screen still reads 7, and nothing new has been told. The press must
  // send the number the player sees; only the shop opened anew offers 10.
  at(limitEnds);
  press(panel, "Btn_Many");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 7) << "as many as the button says";
  receive(msg::GS2U_rouletteDrawResult{.m_result = 4207});
  opensShop(0);
  press(panel, "Btn_Many");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>(), (msg::U2GS_rouletteDraw{7, 10}))
      << "the limit ends once, not each day";
  at(end + 1);
  EXPECT_EQ(prizeRaffle.phase(), Raffle::over);
}

TEST_F(Draws, DiamondsMakeUpForMissingTickets) {
  own(ticket, 3);
  money(11, 1000);
  // Leaves exactly 10 of the 12 draws, so the limit doesn't shorten the large one.
  info.m_personal_buy = 2;
  opensShop();
  press(panel, "Btn_One");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 1) << "there is a ticket for it";
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  // Ten draws need ten tickets and three are there. The panel therefore asks to make up for 7 with
  // diamonds, and nothing is sent until the player agrees.
  press(panel, "Btn_Many");
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_EQ(column("RotaryBuyAndUsePanel", "Item", "Count"), "7");
  // The choice must outlast the panel: the next press sends its draw without asking.
  toggle("RotaryBuyAndUsePanel", "AsksNoMore");
  press("RotaryBuyAndUsePanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 10);
  receive(msg::GS2U_rouletteDrawResult{.m_result = 9});
  press(panel, "Btn_Many");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 10) << "the player isn't asked again today";
}

TEST_F(Draws, MissingTicketsAreBoughtWhereDiamondsWontDo) {
  // Leads from the ticket to shop 1, which is asked for its goods before the preview can open.
  table("ItemShortcutShop", "ID ShopId ShopIdTwo\n1100032 1 0");
  table("ShopShow", "ID Type\n1 1");
  own(ticket, 3);
  money(11, 1000);
  info.m_personal_buy = 5;
  // A draw costs two tickets and can't be paid in diamonds. The limit leaves 12 - 5 = 7 draws,
  // which need 14 tickets; 3 are there, so 11 are to be bought.
  opensShop(2, 0);
  press(panel, "Btn_Many");
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, 1);
  receive(msg::GS2U_ShopDataListAck{
      .m_shopID = 1,
      .m_shopInfo = {
          1,
          100,
          {{.m_shopDataID = 4,
            .m_item = {.m_itemDataID = ticket, .m_oldCount = 1},
            .m_currency1 = {.m_currencyType = 11, .m_price = 5, .m_oldPrice = 5}}}}});
  tick();
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "11") << "seven draws of two, and three are there";
}

TEST_F(Draws, TheFrameStopsOnEachPrizeAndThenUnlocksTheButtons) {
  money(11, 1000);
  opensShop(0);
  // The last child is drawn over the ones before it, so the frame has to be the last.
  const auto place = headless::findScreen(panel).child("Ring/Places/Award1/Pos").children();
  EXPECT_EQ(place.back().name(), "SelectImg") << "the frame stands in front of the prize";
  for (bool covers : {true, false}) {
    // The event comes while something covers the panel, and the mask has to follow it all the
    // same.
    detours::cover(0);
    eventHub::emit("Cloud_OpenMask", covers);
    detours::uncover();
    EXPECT_EQ(headless::findScreen(panel).child("Mask").isActive(), covers);
  }
  // While the frame runs, Btn_Quit can't be pressed and going back leaves the panel open. Prize 1
  // comes twice and prize 3 once, so the frame has to stop at Award2 and Award3.
  press(panel, "Btn_One");
  receive(msg::GS2U_rouletteDrawResult{
      .m_itemSp_list = {{0, 50, 1, 1}, {0, 50, 1, 1}}, .m_itemCom_list = {{1, 7, 3, 1}}});
  EXPECT_THROW(press(panel, "Btn_Quit"), std::logic_error);
  back();
  EXPECT_TRUE(isOpen(panel)) << "it can't be left now";
  // Ten seconds in steps of 0.05. A new day comes at frame 30 and the panel is covered at frame
  // 40, both in the middle of the run; its sound must stop while it is covered and go on
  // afterwards.
  for (int64_t frame = 0; frame < 200; ++frame) {
    tick(0.05);
    if (frame == 30) eventHub::emit(TimeManager::newDay);
    if (frame != 40) continue;
    detours::cover(0);
    EXPECT_FALSE(SFXManager::IsPlayingSound("ui_zhuanpan_LHJ1"));
    detours::uncover();
    EXPECT_TRUE(SFXManager::IsPlayingSound("ui_zhuanpan_LHJ1"));
  }
  EXPECT_TRUE(sees(panel, "Places/Award2/Pos/SelectImg")) << "midnight lets it go on";
  EXPECT_TRUE(sees(panel, "Places/Award3/GetImg"));
  EXPECT_EQ(read(panel, "Places/Award2/NumImg"), "x2") << "the same piece twice";
  EXPECT_FALSE(sees(panel, "Places/Award1/GetImg"));
  EXPECT_TRUE(sees(panel, "Places/Award2/Pos/Fx_UI_jubaopen_zhongjiang"));
  // Showing the panel again must not start the effect of a prize that was hit before.
  detours::cover(0);
  detours::uncover();
  EXPECT_FALSE(sees(panel, "Places/Award2/Pos/Fx_UI_jubaopen_zhongjiang")) << "it doesn't hit again";
  press(panel, "Btn_One");
  sent<msg::U2GS_rouletteDraw>();
  receive(msg::GS2U_rouletteDrawResult{.m_itemCom_list = {{1, 7, 3, 1}}});
  // Closes the screen in the middle of a run. If the run outlived it, Btn_Quit would still be
  // locked after Open() and the press would throw.
  prizeRaffle.kind.panel.Close();
  tick();
  prizeRaffle.Open();
  press(panel, "Btn_Quit");
  EXPECT_FALSE(isOpen(panel)) << "the run ended with the screen";
}

TEST_F(Draws, PrizesBelongToTheShopThatAsked) {
  tells<msg::GS2U_CloudShopInfoSync>();
  // Shop 7 went to prizeRaffle, and shop 9 now goes to luckyRaffle through the other message.
  info.m_shop_info.m_roulette_id = 9;
  tells<msg::GS2U_CloudBuyInfoSync>();
  receive(msg::GS2U_sendPlayerTempBag{{{.m_type = 1, .m_param1 = 105, .m_param2 = 2}}});
  // m_type picks the raffle: 1 for prizeRaffle, 2 for luckyRaffle. The second bag leaves the first
  // store as it was. Currency 11 is kept as its item 1011.
  receive(msg::GS2U_sendPlayerTempBag{{{.m_type = 2, .m_param1 = 11, .m_param2 = 30}}});
  ASSERT_EQ(prizeRaffle.store().size(), 1);
  EXPECT_EQ(prizeRaffle.store()[0].m_param1, 105);
  ASSERT_EQ(LuckyDrawManager::luckyRaffle.store().size(), 1);
  EXPECT_EQ(LuckyDrawManager::luckyRaffle.store()[0].m_param1, 1011);

  // A copy, since the prize leaves the store when the server confirms it and is used once more
  // below.
  const msg::CloudPrize prize = prizeRaffle.store()[0];
  prizeRaffle.takePrize(prize);
  EXPECT_EQ(sent<msg::U2GS_getSingleTempItem>().m_param1, 105);
  receive(msg::GS2U_getSingleTempItemResult{.m_param1 = 105, .m_param2 = 2});
  forgetSent();
  prizeRaffle.takePrize(prize);
  EXPECT_TRUE(sentNothing()) << "the player has it";
}

TEST_F(Draws, WhoeverLeavesIsAskedForTheirPrizes) {
  int64_t back = 0;
  opensShop();
  prizeRaffle.Open([&] { ++back; });
  receive(msg::GS2U_sendPlayerTempBag{
      {{.m_type = 1, .m_param1 = 105, .m_param2 = 2}, {.m_type = 1, .m_param1 = 106, .m_param2 = 3}}});
  press(panel, "Btn_Store");
  press("CloudTreasureWarehousePanel", "Btn_TakeAll");
  // The second press comes before the answer and must not ask again, so only one request can be
  // read below.
  press("CloudTreasureWarehousePanel", "Btn_TakeAll");
  EXPECT_EQ(sent<msg::U2GS_getSingleTempItem>(), (msg::U2GS_getSingleTempItem{.m_isAll = 1, .m_id = 7}));
  EXPECT_THROW(sent<msg::U2GS_getSingleTempItem>(), std::logic_error);
  // The server refuses, so both prizes stay in the store. That is why leaving the raffle then asks
  // first, and the panel stays open until the question is answered.
  receive(msg::GS2U_getSingleTempItemResult{.m_result = 3, .m_isAll = 1});
  EXPECT_EQ(prizeRaffle.store().size(), 2);
  press("CloudTreasureWarehousePanel", "Btn_Quit");
  press(panel, "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen(panel));
  press("NewConfirm", "Buttons/0");
  EXPECT_FALSE(isOpen(panel));
  EXPECT_EQ(back, 1);
}

TEST_F(Draws, WhoeverLooksAtThemWhenTheyEndIsLedBack) {
  int64_t back = 0;
  tells<msg::GS2U_CloudShopInfoSync>();
  prizeRaffle.Open([&] { ++back; });
  press(panel, "Btn_Store");
  // An empty shop means that the raffle is gone. Its store and its panel close together, and the
  // callback runs once though two screens were open.
  receive(msg::GS2U_CloudShopInfoSync{});
  EXPECT_FALSE(isOpen(panel) || isOpen("CloudTreasureWarehousePanel"));
  EXPECT_EQ(back, 1);
  EXPECT_TRUE(prizeRaffle.isHidden());
}

TEST_F(Draws, ComeBackWithTheNextShop) {
  opensShop();
  back();
  at(end + 1);
  EXPECT_TRUE(prizeRaffle.isHidden());
  // The same shop with new times counts as the next one, and the raffle shows again.
  info.m_shop_info.m_start_time = end + 1;
  info.m_shop_info.m_end_time = end + 9000;
  tells<msg::GS2U_CloudShopInfoSync>();
  EXPECT_FALSE(prizeRaffle.isHidden());
}

TEST_F(Draws, TheLastPrizesModelGoesWithIt) {
  auto shows = [] { return headless::show().find("<model 70>") != std::string::npos; };
  info.m_shop_info.m_model_info = {{.m_model_id = 70, .m_zoom = 100}};
  opensShop();
  EXPECT_TRUE(shows());
  info.m_shop_info.m_model_info.clear();
  tells<msg::GS2U_CloudShopInfoSync>();
  tick();
  EXPECT_FALSE(shows());
}

TEST_F(Draws, WingsShowAsWingsWithoutAPlatform) {
  // Item 6, the prize in info, becomes a pair of wings by its ItemType 17. The raffle must then
  // show the wings and not model 70, and leave the root of the model empty.
  table("Item", "ID Name BagType ItemType\n6 Wings 1 17\n1100032 Ticket 1 0");
  info.m_shop_info.m_model_info = {{.m_model_id = 70, .m_zoom = 100}};
  tells<msg::GS2U_CloudBuyInfoSync>();
  LuckyDrawManager::luckyRaffle.Open();
  tells<msg::GS2U_CloudBuyInfoSync>();
  EXPECT_NE(headless::show().find("<wings 6>"), std::string::npos);
  EXPECT_TRUE(headless::findScreen("Common3DModelPanel0").child("turnRoot").children().empty());
}

TEST_F(Draws, TellWhatHasBegunOnceADay) {
  // news() tells the latest step the player hasn't seen: 1 once it has begun, 2 when the limit
  // ends, 3 when it is settled. Open() marks it as seen; an unseen 2 simply gives way to 3.
  at(start - 1);
  tells<msg::GS2U_CloudShopInfoSync>();
  EXPECT_EQ(prizeRaffle.news(), 0) << "it begins in a second";
  at(start);
  EXPECT_EQ(prizeRaffle.news(), 1);
  prizeRaffle.Open();
  EXPECT_EQ(prizeRaffle.news(), 0);
  at(limitEnds);
  EXPECT_EQ(prizeRaffle.news(), 2);
  receive(msg::GS2U_luckySettlePush{});
  EXPECT_EQ(prizeRaffle.news(), 3);
  prizeRaffle.Open();
  EXPECT_EQ(prizeRaffle.news(), 0);
}

TEST_F(Draws, CallWhoeverTookPartOnceTheyAreOver) {
  text("CloudManager_News3", "The prize is drawn");
  opensShop();
  back();
  at(end + 1);
  // The end was passed with the panel closed, so the main menu has to call the player back.
  tick(1);
  press("MainMenuPanelDy", "The prize is drawn");
  EXPECT_TRUE(isOpen(panel));
}

TEST_F(Draws, StagesGiveTheRewardsOfTheCareer) {
  using namespace LuckyDrawManager;
  info.m_personal_buy = 20;
  info.m_server_buy = 300;
  // A reward names its stage, a career, and then what it gives; career 0 fits everyone. The one
  // for career 99 isn't this player's, which leaves two of three. The reward of the whole server
  // needs 300 draws by all and 21 by the player, who has 20.
  info.m_shop_info_ex = {
      .m_cond_para = {{2, 20}, {1, 10}, {3, 21}},
      .m_award_para_new_1 = {{3, 0, 1, 6, 4}, {1, 99, 1, 5, 1}, {2, 0, 2, 11, 7}},
      .m_total_limit = 21,
      .m_total_cond_para = {{1, 300}},
      .m_award_para_new_2 = {{1, 0, 1, 5, 9}}};
  tells<msg::GS2U_CloudBuyInfoSync>();
  const auto all = stages(LuckyDrawManager::own);
  ASSERT_EQ(all.size(), 2);
  EXPECT_EQ(all[0].reward.m_itemId, 1011);
  EXPECT_TRUE(all[1].isReached);
  EXPECT_TRUE(rewardWaits(LuckyDrawManager::own));
  EXPECT_FALSE(rewardWaits(ofServer)) << "a draw of their own is missing";
  LuckyDrawManager::luckyRaffle.Open();
  tick();
  auto glow = [](int64_t stage) {
    return headless::find(
               headless::findScreen("CloudPurchaseNewPanel"),
               str("Own/Stages/", stage, "/Effect/Fx_ui_qichongyi_jiangli"))
        .scale()
        .x;
  };
  EXPECT_GT(glow(0), 100);
  EXPECT_EQ(glow(1), 1.25 * glow(0)) << "the last reward is larger";
  receive(msg::GS2U_CloudBuyInfoUpdate{300, 21});
  EXPECT_TRUE(rewardWaits(ofServer));
  receive(msg::GS2U_CloudBuyGetSatgeAwardRet{.m_op = 1, .m_stage = 1});
  EXPECT_FALSE(rewardWaits(ofServer));
  // The server's values replace what the game noted for itself: both own rewards count as taken,
  // and the one of the server, claimed just before, waits again.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{12, 0b11}}});
  EXPECT_FALSE(rewardWaits(LuckyDrawManager::own));
  EXPECT_TRUE(rewardWaits(ofServer)) << "it counts what the server says";
  receive(msg::GS2U_CloudBuyGetSatgeAwardRet{.m_op = 1, .m_stage = 1});
  // An empty set of type 2 is how the counts of a new day arrive, so what was claimed the day
  // before waits again.
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2});
  tick(6);
  EXPECT_TRUE(rewardWaits(ofServer)) << "each day has its own";
}

TEST_F(Draws, SayHowManyAreLeftWhicheverNewsComesFirst) {
  money(11, 1000);
  info.m_personal_buy = 4;
  tells<msg::GS2U_CloudBuyInfoSync>();
  LuckyDrawManager::luckyRaffle.Open();
  receive(msg::GS2U_sendRouletteInfo{{{.m_id = 7, .m_pro_list = {{0, 11, 30, 1}}}}});
  // The count and the result may come in either order. The text must use the new count both times
  // and show once: 12 - 5 = 7, then 12 - 6 = 6.
  for (bool countedFirst : {true, false}) {
    floatTexts();
    press("CloudPurchaseNewPanel", "Btn_One");
    info.m_personal_buy += 1;
    const msg::GS2U_CloudBuyInfoUpdate counts{50, info.m_personal_buy};
    if (countedFirst) receive(counts);
    receive(msg::GS2U_rouletteDrawResult{.m_times = 1});
    if (!countedFirst) receive(counts);
    EXPECT_EQ(floatTexts(), str("Bought. Still to be had: ", 12 - info.m_personal_buy));
    tick(0.3);
  }
}

TEST_F(Draws, TheNewOnesButtonSaysHowManyItDraws) {
  money(11, 1000);
  info.m_personal_buy = 9;  // the player has bought 9 of 12 draws
  tells<msg::GS2U_CloudBuyInfoSync>();
  LuckyDrawManager::luckyRaffle.Open();
  // The wheel offers 10 at once, but 12 - 9 = 3 are left, so the button offers 3. It still sends 3
  // after the limit has ended, because that is what it reads.
  receive(msg::GS2U_sendRouletteInfo{{{.m_id = 7, .m_times = {1, 10}, .m_pro_list = {{0, 11, 30, 1}}}}});
  EXPECT_EQ(read("CloudPurchaseNewPanel", "Btn_Many"), "<size=30>Draw 3</size>");
  at(limitEnds);
  press("CloudPurchaseNewPanel", "Btn_Many");
  EXPECT_EQ(sent<msg::U2GS_rouletteDraw>().m_times, 3);
}

TEST_F(Draws, AskTheServerAgainThoughOthersBuyJustThen) {
  constexpr int64_t midnight = start + 86400;
  // The shop has to outlast midnight, or it would be over in the second round.
  info.m_shop_info.m_end_time = midnight + 5000;
  for (int64_t turn : {limitEnds, midnight}) {
    at(turn - 1);
    opensShop();
    at(turn + 1);
    // Others' purchases are told a second after the turn. This small update must not pass for the
    // full news of the shop: within 40 seconds the game has to ask for that too, or sent() throws.
    receive(msg::GS2U_CloudShopInfoUpdate{21, 2});
    tick(40);
    sent<msg::U2GS_CloudShopInfoReq>();
    back();
  }
}

TEST_F(Draws, NobodyHasWonWhatIsStillToCome) {
  text("YunGouText16", "{0} has won");
  info.m_lucky_name = "Tom";  // the winner of the last raffle
  opensShop();
  EXPECT_EQ(read(panel, "Winner"), "Tom has won");
  // The next raffle hasn't begun, so the name left from the last one must not show.
  at(start - 100);
  tells<msg::GS2U_CloudShopInfoSync>();
  EXPECT_THROW(read(panel, "Winner"), std::logic_error) << "it is empty";
}

TEST_F(Draws, LuckyNumbersShowOverTheirShop) {
  text("YunGouText45", "none");
  receive(msg::GS2U_CloudBuyGetLuckyNumRet{{101, 102}});
  EXPECT_FALSE(isOpen("CloudLuckNumberPanel")) << "the player has left";
  tells<msg::GS2U_CloudBuyInfoSync>();
  LuckyDrawManager::luckyRaffle.Open();
  // Two numbers show in full; of four, the first three show and dots stand for the rest.
  for (const auto& [numbers, shown] :
       {std::pair{List<int64_t>{}, "none"}, {{101, 102}, "101,102"}, {{4, 3, 2, 1}, "4,3,2..."}}) {
    receive(msg::GS2U_CloudBuyGetLuckyNumRet{numbers});
    EXPECT_EQ(read("CloudLuckNumberPanel", "Own"), shown);
    LuckyDrawManager::LuckyNumberPanel.Close();
    tick();
  }
}

}  // namespace
