/*
 * Plays through the assistant's chores page with a simulated server: the tests press buttons,
 * check which requests go out, and feed the answers and the news about purse, bag and guild by
 * hand. The Chores fixture sets up the price and a short list of chores, and its run hires the
 * assistant and starts the work. A run is driven by tick, so the order of receive and tick decides
 * what the assistant knows at each step. LateNews builds on Chores for the cases in which an
 * answer arrives well before the news of what it changed.
 */
#include <set>

#include "core/timer.h"
#include "features/assistant/AssistantManager.h"
#include "features/assistant/chores.h"
#include "headless/Networker.h"
#include "schema/DailyTaskManager.h"
#include "schema/GameMessageManager.h"
#include "schema/GuildManager.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/RetrieveResourcesManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

using namespace AssistantManager;

namespace {

constexpr std::string_view page = "AiFridayLogicA";
constexpr int64_t bound = CurrencyType::boundDiamonds, diamond = CurrencyType::diamonds;

struct Chores : InGame {
  Chores() {
    table(
        "globalSetupText",
        "ID Param2\nXiaozhushou_Buy [[0,300,7]]\nXiaozhushou_DailyReward [[60,0,12,5],[0,0,1100001,2]]\n"
        "GuildBaseSacrifice [[3,1,1]]\n");
    list("7 Stamina 1 0\n");
    forgetSent();
  }
  // The server tells the end of the hire as a point in time, not as a duration. Zero seconds sends
  // a plain 0 instead of the current time.
  void hired(int64_t seconds = 1000) {
    receive(msg::GS2U_VariantDataSet{
        .m_variant_type = 1, .m_info_list = {{181, seconds ? int64_t(timer::time()) + seconds : 0}}});
  }
  // Replaces the whole table, so a test's own rows take the place of the Stamina row from the
  // constructor. Order sorts the chores, and a Selec of 1 switches one on from the start.
  void list(std::string_view rows) { table("HelperBaseNew", str("ID Describe Order Selec\n", rows)); }
  void run() {
    hired();
    openScreen();
    tick();
    // Opening the screen may send requests of its own. They are dropped here, so that what a test
    // finds afterwards comes from the run.
    forgetSent();
    press(page, "Btn_Run");
    tick(0.5);
  }
};

TEST_F(Chores, TheAssistantIsHiredForATime) {
  openScreen();
  tick();
  EXPECT_TRUE(isOpen("AiFridayPreview"));
  toggle("AiFridayPreview", "Toggle");
  press("AiFridayPreview", "Btn_Quit");
  EXPECT_TRUE(offerIsRed());
  press(page, "Btn_Claim");
  EXPECT_EQ(floatTexts(), "Hire the assistant first.");
  // The offer costs 300 and both kinds of diamonds count towards it: 200 and 99 make 299, one too
  // few. With 100 diamonds further down it is exactly enough.
  money(bound, 200);
  money(diamond, 99);
  press(page, "Btn_Buy");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "You can't pay for that.");
  EXPECT_FALSE(offerIsRed()) << "the player knows the offer now";
  tick();
  back();
  money(diamond, 100);
  press(page, "Btn_Buy");
  sent<msg::U2GS_HelperBuy>();
  receive(msg::GS2U_HelperBuyRet{});
  // The purchase's answer alone doesn't show the assistant as hired; this news of the end time
  // does. Ten seconds are short enough to be over after the ticks below.
  hired(10);
  tick(1);
  EXPECT_FALSE(sees(page, "Btn_Buy"));
  press(page, "Btn_Claim");
  sent<msg::U2GS_HelperDailyAward>();
  // Bit 3 of this value marks the daily reward as taken, which is what hides Btn_Claim.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{26, 1 << 3}}});
  receive(msg::GS2U_HelperDailyAwardRet{});
  tick(1);
  EXPECT_FALSE(sees(page, "Btn_Claim"));
  tick(10);
  EXPECT_TRUE(sees(page, "Btn_Buy"));
  press("AiFridayBase", "Btn_Quit");
  EXPECT_FALSE(isOpen(page));
  openScreen();
  tick();
  EXPECT_FALSE(isOpen("AiFridayPreview")) << "not again today";
}

TEST_F(Chores, WhoeverOpensThemWithTwoTapsBuysNothing) {
  // With 900 the offer could be paid three times over, so if nothing is sent, it isn't for want of
  // money.
  money(bound, 900);
  openScreen();
  tick();
  // Ticking this keeps the preview away at the second opening, so the page lies open under the
  // second tap.
  toggle("AiFridayPreview", "Toggle");
  press("AiFridayPreview", "Btn_Quit");
  press("AiFridayBase", "Btn_Quit");
  openScreen();
  tick();
  tapAgain(page, "Offer/Btn_Buy");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Chores, NothingIsPaidOrClaimedAgainBeforeItsNewsHasCome) {
  money(bound, 900);
  openScreen();
  tick();
  press("AiFridayPreview", "Btn_Quit");
  press(page, "Btn_Buy");
  sent<msg::U2GS_HelperBuy>();
  receive(msg::GS2U_HelperBuyRet{});
  // The answer is here but the end of the hire hasn't been told, so the page still offers the
  // purchase. Pressing again has to stay without effect, or the player would pay twice.
  press(page, "Btn_Buy");
  EXPECT_TRUE(sentNothing());
  hired();
  press(page, "Btn_Claim");
  sent<msg::U2GS_HelperDailyAward>();
  receive(msg::GS2U_HelperDailyAwardRet{});
  press(page, "Btn_Claim");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Chores, WithoutATableTheUsualOnesAreOffered) {
  list("");
  hired();
  openScreen();
  tick();
  EXPECT_TRUE(read(page, "Chores/0/Name").starts_with("· Smelts equipment"));
  forgetSent();
  press(page, "Btn_Run");
  EXPECT_EQ(floatTexts(), "No chore is switched on.");
}

TEST_F(Chores, TheyAreDoneOneAfterTheOther) {
  text("Give", "Give");
  // Rows of SacriType 1 are rewards with the value they need, here 10, 30 and 60. Rows of
  // SacriType 2 are gifts with their price, such as four of item 502.
  table(
      "GuildSacrifice",
      "ID SacriType NeedNumber\n1 1 [0,10]\n2 1 [0,30]\n3 1 [0,60]\n6 2 [502,4]\n7 2 [0,20]\n8 2 [0,50]\n");
  table("vipFun", "ID VIP0 VIP4\n3022 0 1\n3023 0 0\n");
  list("3 Give 2 1\n4 Wages 1 1\n7 Stamina 3 0\n");
  opens({171});  // the gifts to the guild's god
  run();
  EXPECT_EQ(column(page, "Chores", "Name"), "Stamina") << "the others need a guild";
  EXPECT_EQ(floatTexts(), "No chore is switched on.");

  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 9});
  // A value of 30 reaches the rewards 1 and 2 but not 3, which needs 60. Reward 1 is already in
  // m_feteList, so only 2 is left to be claimed at the end.
  receive(msg::GS2U_GuildFullInfo{
      .m_stBase = {.m_feteValue = 30, .m_building_list = {{1, 1}, {2, 1}}}, .m_feteList = {{1}}});
  receive(msg::GS2U_sendGuildEnvelopeInfo{});
  receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_expire_time = int64_t(timer::time()) + 1000});
  money(bound, 900);
  chore(thirdGift).set(true);  // it takes a higher VIP level than the player's
  // Nine pieces at four a gift pay for two gifts and leave one piece over.
  own(502, 9);
  tick(1);
  forgetSent();
  press(page, "Btn_Run");
  // Reading the texts also empties them, so later checks see only what was said since.
  floatTexts();
  sent<msg::U2GS_getGuildSalary>();
  // Whatever the result 5 means, it doesn't end the run: the envelopes are asked for next.
  receive(msg::GS2U_getGuildSalaryResult{.m_result = 5});
  floatTexts();
  tick(1);
  sent<msg::U2GS_getGuildEnvelopeInfo>();
  // The second field is 1 for envelope 32, and that one is skipped. The other two are asked for
  // one after the other, without waiting for an answer in between.
  receive(msg::GS2U_sendGuildEnvelopeInfo{{{31, 0, 1}, {32, 1, 1}, {33, 0, 1}}});
  EXPECT_EQ(sent<msg::U2GS_get_guild_envelope>().m_en_id, 31);
  tick(0.4);
  EXPECT_EQ(sent<msg::U2GS_get_guild_envelope>().m_en_id, 33);
  tick(0.4);
  auto gift = sent<msg::U2GS_FeteGod>();
  EXPECT_EQ(gift.m_feteID, 6);
  EXPECT_EQ(gift.m_feteTimes, 2) << "two of three can be paid";
  EXPECT_NE(floatTexts().find("What is missing"), std::string::npos);
  receive(msg::GS2U_FeteGodResult{.m_feteID = 6, .m_sucTimes = 2});
  tick(1.1);
  EXPECT_EQ(sent<msg::U2GS_getFeteGodAward>().m_feteIdList, List<int64_t>{2});
  receive(msg::GS2U_getFeteGodAwardResult{.m_feteIdList = {2}});
  tick(1);
  EXPECT_NE(floatTexts().find("more is on the list"), std::string::npos);
  EXPECT_FALSE(doesChores());
}

TEST_F(Chores, FlagsAreBoughtForNoMoreThanWasToldAndOnceGiftsAreOpen) {
  table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [502,4]\n");
  table("ItemShortcutShop", "ID ShopId\n502 1\n");
  list("3 Give 2 1\n");
  // The bag holds none of item 502, so the gift can't be given unless the item is bought first.
  chore(buysFlags).set(true);
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 9});
  receive(msg::GS2U_GuildFullInfo{.m_stBase = {.m_building_list = {{1, 1}, {2, 1}}}});
  money(bound, 900);
  const auto tell = [this](int64_t price) {
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             50,
             {{.m_shopDataID = 5,
               .m_item = {502, 1},
               .m_currency1 = {.m_currencyType = bound, .m_price = price, .m_oldPrice = price}}}}}});
  };
  // Starts a run with a price of 10 on display and then lets the shop answer with the given price,
  // as if it had changed in the meantime. Returns whether a purchase went out.
  const auto buys = [&](int64_t price) {
    hired();
    openScreen();
    tick();
    tell(10);
    press(page, "Btn_Run");
    forgetSent();
    tell(price);
    // sent throws if there is no such message, and here its absence is a valid outcome, so the
    // records are counted instead.
    const bool buys =
        std::ranges::count(headless::net::sentRecords(), msg::U2GS_ShopBuyNew::id, &headless::Record::id) > 0;
    // The purchase is answered with an error, so no flags reach the bag and the next call starts
    // from the same state.
    if (buys) receive(msg::GS2U_ShopBuyAckNew{.m_errorCode = 7});
    stopChores();
    tick(4);
    return buys;
  };
  EXPECT_FALSE(buys(10)) << "gifts are locked";
  opens({171});
  EXPECT_TRUE(buys(10));
  // One more than the 10 that was on display when Btn_Run was pressed is already too much.
  EXPECT_FALSE(buys(11));
}

TEST_F(Chores, RewardsOfTheDayShow) {
  table("Item", "ID Name PanelMaxAmount\n701 Horn 1\n702 Berry 0\n");
  list("5 Tasks 1 1\n");
  run();
  receive(msg::GS2U_DailyTaskCompleteRet{
      .m_coins = {{.m_type = 1, .m_amount = 30}},
      .m_items = {{.m_item_id = 701, .m_count = 2}, {.m_item_id = 702, .m_count = 4}},
      .m_exp = 70});
  tick();
  // Coins come first and experience last. PanelMaxAmount is 1 for the horn, so two horns fill two
  // places, while the four berries with a 0 there share one.
  EXPECT_EQ(column("CommonGetGoodsPanel", "Ts_Grid", "Count"), "30|1|1|4|70") << "horns one by one";
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_task_id, 0) << "the points follow";
}

TEST_F(Chores, WhatAnOptionAddsShowsAtOnce) {
  table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [502,4]\n7 2 [0,20]\n8 2 [0,50]\n");
  list("3 Give 1 1\n");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 9});
  receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_expire_time = int64_t(timer::time()) + 1000});
  hired();
  openScreen();
  tick();
  const std::string before = read(page, "Chores/4/Cost");
  // There is no tick before the second reading, so the toggle itself has to bring the new cost
  // onto the page.
  toggle(page, "Chores/2/Toggle");
  EXPECT_NE(read(page, "Chores/4/Cost"), before) << "in diamonds";
}

TEST_F(Chores, StoppedBetweenBoxesTheRestStaysInTheBag) {
  // The Sack needs level 80 and is opened, the Vault needs 81 and isn't. The Casket differs from
  // the Crate in its DetailedType and is only named at the end, for the player to open.
  table(
      "Item",
      "ID Name Level ItemType DetailedType Character DailyCDType DailyCDCount\n701 Crate 1 2 2 3 0 0\n"
      "702 Vault 81 2 2 4 0 0\n703 Casket 1 2 3 4 0 0\n704 Potion 1 2 42 5 0 0\n705 Sack 80 2 4 0 0 0\n"
      "706 Parcel 1 2 2 3 7 3\n");
  list("6 Boxes 1 1\n9 Potions 2 1\n");
  const int64_t first = own(701, 11), last = own(705, 2), potion = own(704);
  own(702), own(703);
  run();
  // The order in which the boxes are opened isn't fixed here, so their IDs are gathered in a set.
  std::set<int64_t> used{sent<msg::U2GS_UseItem>().m_itemDBID};
  tick(0.3);
  used.insert(sent<msg::U2GS_UseItem>().m_itemDBID);
  EXPECT_EQ(used, (std::set<int64_t>{first, last}));
  // While a run is going on, the same button stops it. The potions are second on the list and must
  // not be started any more.
  press(page, "Btn_Run");
  tick(5);
  EXPECT_TRUE(sentNothing()) << "the potion " << potion;

  own(701, 0), own(705, 0), own(704, 0);
  own(706, 5);
  press(page, "Btn_Run");
  tick(0.5);
  // DailyCDCount is 3 for the Parcel, so of the five in the bag three are used, in a single
  // request.
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 3) << "the day allows no more";
  tick(5);
  own(706, 0);
  floatTexts();
  press(page, "Btn_Run");
  tick(5);
  EXPECT_TRUE(floatTexts().starts_with(
      "The assistant does your chores.|Left for you to open: Casket|Nothing more is on the list."));
}

TEST_F(Chores, WhatWasMissedIsTakenBackForDiamondsFirst) {
  table("Item", "ID Name PanelMaxAmount\n701 Horn 1\n");
  table(
      "Recovery", "ID FindType Name FindCost\n6 6 Quest [[1,1,50],[2,0,15]]\n7 6 Fair [[1,1,40],[2,0,30]]\n");
  table("RecoveryTsak", "Index CoinFindItem\n6 [[0,1,715,0,3]]\n7 [[0,1,715,0,3]]\n");
  list("2 Missed 1 1\n");
  // Entry 6 costs 50 coins or 15 diamonds, entry 7 costs 40 coins or 30 diamonds. With 39 coins
  // neither can be had for coins, so every request here has to be paid in diamonds.
  money(bound, 20);
  money(diamond, 40);
  money(CurrencyType::coins, 39);
  const msg::GS2U_ResourseFindBackData missed{{{6, {}, 1}, {7, {}, 1, 1}}};
  receive(missed);
  run();
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>(), (msg::U2GS_ResourseFindBack{6, 1, 1}));
  receive(msg::GS2U_ResourseFindBackResult{
      .m_itemList = {{.m_itemID = 701, .m_count = 12}}, .m_eq_list = {{.m_cfg_id = 715}}, .m_exp = 7});
  tick(0);
  // One place for the piece, which shows no number, and nine for horns. The other three horns and
  // the experience no longer fit.
  EXPECT_EQ(column("CommonGetGoodsPanel", "Ts_Grid", "Count"), "|1|1|1|1|1|1|1|1|1")
      << "the piece first, and ten in all";
  // Entry 6 is listed again and the purse still reads 20. The assistant has to subtract the 15 it
  // paid by itself: the 5 left pay for nothing, and the 40 unbound diamonds aren't touched.
  receive(missed);
  tick(1.1);
  EXPECT_TRUE(sentNothing()) << "neither way can be paid, though the purse is told late";
  EXPECT_FALSE(doesChores());
  money(bound, 5);

  // With this option on, unbound diamonds may be spent as well, so from here on entry 7 can be
  // paid without any bound ones.
  toggle(page, "Chores/1/Toggle");
  press(page, "Btn_Run");
  sent<msg::U2GS_ResourseFindBack>();  // the server still lists the first one
  receive(msg::GS2U_ResourseFindBackResult{});
  money(bound, 0);
  money(diamond, 29);
  tick(1.1);
  EXPECT_TRUE(sentNothing()) << "30 of them are needed";
  money(diamond, 30);
  receive(msg::GS2U_ResourseFindBackData{{{7, {}, 1, 1}}});
  press(page, "Btn_Run");
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>(), (msg::U2GS_ResourseFindBack{7, 1, 2}));
  receive(msg::GS2U_ResourseFindBackResult{.m_result = 3});
  tick(1);
  EXPECT_FALSE(doesChores());
}

// The server tells only seconds after each answer what the player has left.
struct LateNews : Chores {
  LateNews() {
    // Prices are small and differ between the gifts, 4 and 20, so that a test can set a purse that
    // pays for one and not for the other.
    table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [0,4]\n7 2 [0,20]\n");
    table("vipLevelNew", "ID NeedExp\n4 1\n");
    table("vipFun", "ID VIP4\n3022 1\n");
    table(
        "Recovery",
        "ID FindType Name FindCost\n6 6 Quest [[1,1,50],[2,0,15]]\n7 6 Fair [[1,1,40],[2,0,30]]\n");
    table("RecoveryTsak", "Index CoinFindItem\n6 [[0,1,715,0,3]]\n7 [[0,1,715,0,3]]\n");
    list("2 Missed 1 1\n3 Give 2 1\n");
    chore(secondGift).set(true);
    opens({171});
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 9});
    receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_expire_time = int64_t(timer::time()) + 10000});
    receive(msg::GS2U_GuildFullInfo{.m_stBase = {.m_building_list = {{1, 1}, {2, 1}}}});
    receive(msg::GS2U_ResourseFindBackData{{{6, {}, 1}, {7, {}, 1}}});
  }
};

TEST_F(LateNews, NothingIsLeftOutForNewsThatComesLate) {
  money(bound, 900);
  run();
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>().m_resID, 6);
  receive(msg::GS2U_ResourseFindBackResult{});
  // The answer alone isn't enough to go on. Until a new list has come the assistant waits, as the
  // old one still names entry 6.
  tick(3);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ResourseFindBackData{{{7, {}, 1}}});
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>().m_resID, 7);
  receive(msg::GS2U_ResourseFindBackResult{});
  receive(msg::GS2U_ResourseFindBackData{});
  tick(2);
  EXPECT_EQ(sent<msg::U2GS_FeteGod>().m_feteID, 6);
  receive(msg::GS2U_FeteGodResult{.m_feteID = 6, .m_sucTimes = 3});
  floatTexts();
  tick(3);
  EXPECT_TRUE(doesChores());
  EXPECT_EQ(floatTexts(), "");
  // The number of gifts given arrives here, apart from the answer. Before it comes the run has to
  // stay alive and silent instead of reporting that it is done.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{75, 3}}});
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_FeteGod>().m_feteID, 7);
}

TEST_F(LateNews, MoneyThatIsGoneIsntSpentAgainBeforeItIsTold) {
  // No purse news follows in this test, so the assistant has to reckon: 44 less 15 leaves 29, too
  // few for the 30 of entry 7, which is therefore paid with 40 of the 90 coins. Three gifts at 4
  // take 12 more, and 17 don't pay for the gift at 20.
  money(bound, 44);
  money(CurrencyType::coins, 90);
  run();
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>(), (msg::U2GS_ResourseFindBack{6, 1, 1}));
  receive(msg::GS2U_ResourseFindBackResult{});
  receive(msg::GS2U_ResourseFindBackData{{{7, {}, 1}}});
  tick(1.1);
  EXPECT_EQ(sent<msg::U2GS_ResourseFindBack>(), (msg::U2GS_ResourseFindBack{7, 0, 1}))
      << "29 diamonds are left";
  receive(msg::GS2U_ResourseFindBackResult{});
  receive(msg::GS2U_ResourseFindBackData{});
  tick(1.1);
  EXPECT_EQ(sent<msg::U2GS_FeteGod>(), (msg::U2GS_FeteGod{6, 3}));
  receive(msg::GS2U_FeteGodResult{.m_feteID = 6, .m_sucTimes = 3});
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{75, 3}}});
  tick(1.1);
  EXPECT_THROW(sent<msg::U2GS_FeteGod>(), std::exception) << "17 are left";
}

TEST_F(LateNews, WhatARewardGivesBackIsSpent) {
  money(bound, 16);
  receive(msg::GS2U_ResourseFindBackData{{{6, {}, 1}}});
  run();
  sent<msg::U2GS_ResourseFindBack>();
  receive(msg::GS2U_ResourseFindBackResult{});
  receive(msg::GS2U_ResourseFindBackData{});
  // News of the purse replaces the reckoned amount even if the number hasn't changed. With the
  // reckoned 1 no gift could be paid, with 16 three at 4 each can.
  money(bound, 16);  // the same as before: 15 were paid, and 15 gained
  tick(1.1);
  EXPECT_EQ(sent<msg::U2GS_FeteGod>(), (msg::U2GS_FeteGod{6, 3}));
}

TEST_F(Chores, ARefusalThatDoesntTellWhatItMeansStopsNone) {
  list("2 Missed 1 1\n4 Wages 2 1\n5 Tasks 3 1\n7 Stamina 4 1\n");
  table("Recovery", "ID FindType Name FindCost\n6 6 Quest [[1,1,50]]\n");
  table("RecoveryTsak", "Index CoinFindItem\n6 [[0,1,715,0,3]]\n");
  money(diamond, 90);
  money(bound, 90);
  money(CurrencyType::coins, 90);
  receive(msg::GS2U_ResourseFindBackData{{{6, {}, 1}}});
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_guildID = 9});
  run();
  // The notice carries only an error code, not the request it refers to. Nine rounds of four
  // seconds give each of the four chores time to be passed over, and the run must still reach its
  // regular end.
  for (int64_t refusals = 0; refusals < 9; ++refusals) {
    receive(msg::GS2U_GenErrorNotify{.m_errorCode = 4});
    tick(4);
  }
  EXPECT_FALSE(doesChores());
  EXPECT_NE(floatTexts().find("more is on the list"), std::string::npos);
}

}  // namespace
