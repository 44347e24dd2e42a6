/*
 * Follows a payment from the tap to what the player reads afterwards. payFor() hands it to the
 * phone or the browser, asked() tells what they or the player were told, and paid() plays the
 * server's result. In between the payment is open, and this outlasts a new login and keeps the
 * player from paying twice unasked. What is sold comes from the rebate table or, on a publisher's
 * platform, from that platform's list. A second tap within some seconds is refused, so tests let
 * time pass between payments.
 */
#include "features/recharge/RechargeManager/RechargeManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "features/login/AntiAddictionManager.h"
#include "features/passes/DailyPacksManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "features/vip/VipScreenManager.h"
#include "headless/HostAnnouncements.h"
#include "headless/Platform.h"
#include "host/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/AntiAddictionManager.h"
#include "schema/ChatManager.h"
#include "schema/DailyPacksManager.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/Me.h"
#include "tests/Game.h"

using namespace RechargeManager;

namespace {

struct Recharges : InGame {
  // Platform 10744 gives 10 diamonds for each unit of money and shows two packs. Its order
  // [[2,1,9,2]] puts the pack of 300 first; 9 names no pack and the second 2 repeats one, so both
  // drop out.
  Recharges() {
    table(
        "rebate",
        "ID moneyProportion ammount1 ammount2 ammount3 order rebate1 rebate2 rebate3 first2 ShowNum\n"
        "10744 1000 60 300 300 [[2,1,9,2]] 0 20 30 150 2\n7 999 60 300 300 [] 5 6 7 8 3\n");
    table("LifeCard", "ID DailyAward DayMax\n1 [[0,2,0,1,50]] 4\n2 [[0,2,0,1,70]] 9\n");
    // 145005 has a text that must never reach the player, since it means that they gave up
    // themselves.
    table("ErrorMessage", "ID ErrorString\n12 The_bank_says_no.\n145005 never\n");
    table("Jump", "ID OpenAction\n232 225\n");
  }
  // What the platform, the browser or the player was told, joined by "|".
  std::string asked() {
    std::string all;
    // Takes the announcements and leaves none, so each call tells only what came since the last
    // one. Those of other kinds are dropped with them.
    for (const auto& asked : std::exchange(headless::announcements(), {}))
      if (asked.kind == headless::HostAnnouncement::localInfo ||
          asked.kind == headless::HostAnnouncement::floatText)
        all += (all.empty() ? "" : "|") + asked.text;
    return all;
  }
  // Gives the server's result, with 0 for success, and enough time for the card that tells of it
  // to open.
  void paid(std::string_view item, int64_t code = 0) {
    receive(msg::GS2U_NewRechargeResult2{.m_code = code, .m_itemid = std::string(item)});
    tick(1.1);
  }
  // The products have to be in place before the call, because the call makes the manager read
  // them.
  static void onPlatform(std::vector<PayItem> products) {
    headless::platform().loginType = LOGIN_TYPE::SDK;
    headless::platform().products = std::move(products);
    callByPath("RechargerManager.requestPayList");
  }
};

TEST_F(Recharges, APlayerOfThePublishersPlatformSeesWhatThatSells) {
  headless::platform().loginType = LOGIN_TYPE::SDK;
  headless::platform().products = {{.item = "p1", .name_utf8 = "70", .discount_price = 6, .amount = 70}};
  // Nobody calls requestPayList by hand here: the list has to be there by the time the panel
  // opens.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
  showRechargePanel();
  EXPECT_EQ(column("RechargePanel", "Packs", "Diamonds"), "70 diamonds");
}

TEST_F(Recharges, PacksAreBoughtFromTheVipScreenAndThePlayerReadsSo) {
  showRechargePanel();
  EXPECT_EQ(column("RechargePanel", "Packs", "Diamonds"), "300 diamonds|60 diamonds");
  EXPECT_EQ(column("RechargePanel", "Packs", "Bonus"), "+150 for the first time|");
  press("RechargePanel", "Packs/0/Btn_Buy");
  EXPECT_EQ(asked(), "A phone would ask you to pay 30 for 300 (181202)");
  paid("181202");
  // 300 diamonds and the 150 of first2.
  EXPECT_EQ(read("RechargeSucess", "Text"), "450 diamonds are yours.") << "with the bonus";
  // Marks the first purchase of the pack of 300 as used, so its bonus falls from the 150 of first2
  // to the 20 of rebate2.
  receive(msg::PlayerBasePropertyChanged{.m_index = 60, .m_value = 2});
  tick(0.3);
  EXPECT_EQ(column("RechargePanel", "Packs", "Bonus"), "+20|") << "it was the first time";
  press("RechargeSucess", "Btn_Quit");
  paid("181202", 12);
  EXPECT_EQ(asked(), "The_bank_says_no.");
  // Every result is answered, even one that shows no text or names an item nobody sells, so
  // whoever waits for it can go on. That makes three here.
  int64_t answers = 0;
  auto hears = eventHub::subscribe(answered, [&](const Value&) { ++answers; });
  paid("181202", 145005);
  paid("181202", 13);
  EXPECT_EQ(asked(), "") << "the player gave up, or has read it already";
  paid("nothing that is sold");
  EXPECT_EQ(answers, 3);
  EXPECT_FALSE(isOpen("RechargeSucess"));
}

TEST_F(Recharges, ThePlatformsProductsAreToldApartByTheirCodes) {
  // MONTH_CARD comes twice, and the later one counts. XBPCODE2 contains BPCODE2, so a search for a
  // part of the code would mix them up. BPCODE5 and FOREVER_CARD are in the list but aren't known
  // codes, and nothing is offered for them.
  std::vector<PayItem> products{
      {.item_code = "MONTH_CARD", .item = "1"},  {.item_code = "MONTH_CARD", .item = "2"},
      {.item_code = "XBPCODE2", .item = "3"},    {.item_code = "BPCODE2", .item = "4"},
      {.item_code = "BPCODE5", .item = "5"},     {.item_code = "FOREVER_CARD", .item = "6"},
      {.item_code = "DIRECT_GIFT1", .item = "7"}};
  // Products without a code are packs. Twelve of them show that the platform's order stays: sorted
  // as text, pack10 would come before pack2.
  for (int64_t pack = 1; pack <= 12; ++pack) products.push_back({.item = str("pack", pack), .amount = pack});
  EXPECT_FALSE(offeredProduct("MONTH_CARD")) << "nobody knows the list yet";
  onPlatform(products);
  EXPECT_EQ(offeredProduct("MONTH_CARD")->item, "2");
  EXPECT_EQ(callFeature("RechargerManager.GetPayItemByItemName", {"MONTH_CARD"}).list()[0], "2");
  EXPECT_TRUE(callFeature("RechargerManager.GetPayItemByItemName", {"WEEKY_CARD"}).empty());
  EXPECT_EQ(offeredProduct("XBPCODE2")->item, "3");
  EXPECT_EQ(offeredProduct("BPCODE2")->item, "4");
  EXPECT_EQ(offeredProduct("DIRECT_GIFT1")->item, "7") << "whatever the number of packs";
  for (auto unknown : {"BPCODE5", "FOREVER_CARD", "", "BPCODE"})
    EXPECT_FALSE(offeredProduct(unknown)) << unknown;
  EXPECT_EQ(packs().size(), 12);
  EXPECT_EQ(packs()[10].amount, 11);

  headless::platform().platformId = 7;
  // Platform 7 gives 999 diamonds for 100 of money, so 3.01 makes 30.07 and counts as 31.
  EXPECT_EQ(diamondsFor(3.01), 31) << "a part of a diamond counts as one";
  // 95 diamonds cost 9.51, which is 10 rounded up and 9 rounded down. 100 cost 10.01 and therefore
  // 11.
  EXPECT_EQ(str(moneyFor(95), " ", moneyForRoundedDown(95), " ", moneyFor(100)), "10 9 11");
  // 300 stands twice in this row, with rebates of 6 and 7, and the last one counts. Platform 8 has
  // no row at all, and that is logged.
  EXPECT_EQ(rebateFor(7, 300)->rebate, 7) << "the last pack of that size";
  EXPECT_FALSE(rebateFor(7, 61));
  EXPECT_FALSE(rebateFor(8, 60));
  EXPECT_TRUE(logged("平台返利表为空platID=8"));
}

TEST_F(Recharges, APaymentMayGoThroughTheBrowserOrNotBeginAtAll) {
  onPlatform({{.item = "a_b", .name_utf8 = "Sixty", .discount_price = 6}});
  auto& platform = headless::platform();
  platform.platformId = 10848;
  platform.account.m_accessToken = "k&y";
  // Names the platforms that pay through the browser. This one is among them, but as long as no
  // page is set the phone has to take the payment.
  receive(msg::GS2U_tdpy_ios_notice{{10848}});
  EXPECT_TRUE(payFor("a_b"));
  EXPECT_FALSE(payFor("a_b")) << "a second tap is no second payment";
  EXPECT_EQ(asked(), "A phone would ask you to pay 6 for Sixty (a_b)") << "no page is set up";
  // After three seconds a further tap counts as a new payment and not as a double one.
  tick(3.1);
  platform.chargePage = {"https://pay.example/buy", "12345678", "54321"};
  PlayerPrefs::SetString("m_accessToken", "old");  // perhaps of another account
  EXPECT_TRUE(payFor("a_b"));
  EXPECT_EQ(asked(), "the browser opens a page") << "its address holds a secret";
  // Values are escaped, even the underscore; an & left as it is in the token would begin a new
  // parameter. An empty server name keeps its place, -1 stands for the device's missing ids, and
  // the account's own token wins over the stored one.
  EXPECT_EQ(
      platform.opened,
      "https://pay.example/buy?goodsid=a%5Fb&serverid=0&servername=&roleid=1&rolename=Mira&level=80"
      "&appid=12345678&appversion=1.0.0&appkey=54321&idfa=-1&idfv=-1&imei=-1&access_token=k%26y");
  PlayerPrefs::SetString("m_deviceId", "phone");
  platform.device.m_deviceId = "new";
  // Without a token of the account the stored one is used. For the device it is the other way
  // round: the stored id wins over the new one.
  platform.account.m_accessToken.clear();
  tick(3.1);
  EXPECT_TRUE(payFor("a_b"));
  EXPECT_EQ(asked(), "the browser opens a page");
  EXPECT_TRUE(platform.opened.ends_with("&idfa=phone&idfv=phone&imei=phone&access_token=old"));
  // This platform isn't named any more, so the payment goes to the phone again although the page
  // is still set.
  receive(msg::GS2U_tdpy_ios_notice{{11075}});
  // Giving up closes the payment, so the next tap is taken at once, without the three seconds that
  // had to pass before.
  paid("a_b", 145005);
  EXPECT_TRUE(payFor("a_b"));
  EXPECT_EQ(asked(), "A phone would ask you to pay 6 for Sixty (a_b)");

  EXPECT_FALSE(payFor("else"));
  platform.platformId = 10900;
  EXPECT_FALSE(payFor("a_b"));
  EXPECT_EQ(asked(), "Nothing can be bought in this version.");
  platform.platformId = 7;
  platform.loginType = LOGIN_TYPE::OWN;
  receive(msg::GS2U_ActivityOpenList{{{AntiAddictionManager::limitsPayment}}});
  AntiAddictionManager::setAge(7);
  // Drops whatever setting the age has announced, so that the check below sees only the refused
  // payment.
  asked();
  EXPECT_FALSE(payFor("a_b")) << "the player is too young";
  EXPECT_EQ(asked(), "");
}

TEST_F(Recharges, WhatAButtonShowsIsWhatItCosts) {
  // Builds a row with ten packs of 110 to 200 diamonds, all of them shown. At 10 diamonds for one,
  // they cost 11 to 20.
  std::string packs = "ID moneyProportion", row = "10744 1000";
  for (int64_t pack = 1; pack <= 10; ++pack) {
    packs += str(" ammount", pack);
    row += str(' ', 100 + 10 * pack);
  }
  table("rebate", str(packs, " ShowNum\n", row, " 10\n"));
  std::set<std::string> items;
  for (const auto& pack : RechargeManager::packs()) {
    // Two packs with one item would make the player pay for something other than the button they
    // tapped.
    EXPECT_TRUE(items.insert(pack.item).second);
    EXPECT_TRUE(payFor(pack.item));
    EXPECT_EQ(
        asked(),
        str("A phone would ask you to pay ", pack.amount / 10, " for ", pack.amount, " (", pack.item, ")"));
  }
  EXPECT_EQ(items.size(), 10);
  // The same holds for direct purchases: none may share its item with a pack.
  for (int64_t number = 1; number <= 3; ++number)
    EXPECT_FALSE(items.contains(offeredProduct(str("DIRECT_BUY", number))->item));

  headless::platform().platformId = 10744;
  onPlatform({{.item = "a", .discount_price = 6, .amount = 110}});
  showRechargePanel();
  tick();
  EXPECT_EQ(read("RechargePanel", "Packs/0/Btn_Buy"), "¥6");
  // The panel stays open while the platform's list changes, and its buttons must follow without
  // being opened anew. Otherwise a button would show a price that no longer holds.
  onPlatform(
      {{.item = "b", .discount_price = 8, .amount = 110}, {.item = "c", .discount_price = 9, .amount = 120}});
  tick();
  EXPECT_EQ(column("RechargePanel", "Packs", "Btn_Buy"), "¥8|¥9");
}

TEST_F(Recharges, OfWhatExcludesOneAnotherOneIsPaid) {
  EXPECT_TRUE(payFor(offeredProduct("FIRSTGIFT1")->item));
  // FIRSTGIFT1 and FIRSTGIFT2 exclude one another, so an open payment for one holds back the
  // other. The BPCODE products don't, and both can be paid for at once.
  EXPECT_FALSE(payFor(offeredProduct("FIRSTGIFT2")->item)) << "the first is being paid";
  EXPECT_TRUE(payFor(offeredProduct("BPCODE1")->item));
  EXPECT_TRUE(payFor(offeredProduct("BPCODE2")->item));
  // A refusal ends the payment, and the other gift is free again.
  paid(offeredProduct("FIRSTGIFT1")->item, 12);
  EXPECT_TRUE(payFor(offeredProduct("FIRSTGIFT2")->item)) << "the player has given it up";
  asked();
}

TEST_F(Recharges, WhoMayPayTwiceIsAskedFirst) {
  const std::string gift = offeredProduct("GROWTHFUND1")->item;
  EXPECT_TRUE(payFor(gift));
  // Long enough that the next tap is no double one, while the payment is still open. The player
  // therefore gets a question and not a silent refusal.
  tick(60);  // the bank is still checking the payment
  asked();
  for (const bool isSettled : {false, true}) {
    EXPECT_FALSE(payFor(gift));
    tick();
    // The result comes while the question stands. The OK was given to a state that has passed, so
    // it must not pay.
    if (isSettled) paid(gift);
    press("NewConfirm", "OK");
    EXPECT_EQ(
        asked(),
        isSettled ? "This has changed meanwhile. Look again." : "A phone would ask you to pay 130 (190001)");
    tick(4);
  }
  // Two payments were begun, and this is the result of the second. Each counts, 130 + 130 = 260,
  // though the gift itself can be had only once.
  paid(gift);
  EXPECT_EQ(AntiAddictionManager::limits().monthRecharge, 260) << "the bank has agreed to both";
  for (int tries = 0; tries < 2; ++tries, tick(4))
    EXPECT_TRUE(payFor("181202")) << "diamonds are bought again and again";
}

TEST_F(Recharges, WhoeverAgreesToPayTwicePaysForWhatIsStillOffered) {
  opens({257});
  const msg::GS2U_ActivityOpenList on{{{94}}};
  const std::string small = offeredProduct("FIRSTGIFT1")->item, large = offeredProduct("FIRSTGIFT2")->item;
  // Switches the offer on, passes the time for double taps and tells whether the phone was asked
  // straight away. False means that a question may stand instead.
  auto buys = [&](const std::string& gift) {
    receive(on);
    tick(4);
    RechargeRewardsManager::buyFirst(gift);
    tick();
    return asked().starts_with("A phone");
  };
  EXPECT_TRUE(buys(small));  // the bank is still checking the payment
  EXPECT_FALSE(buys(small));
  EXPECT_TRUE(read("NewConfirm", "Content").starts_with("You have begun to pay for this already"));
  press("NewConfirm", "Cancel");
  EXPECT_FALSE(buys(large));
  EXPECT_TRUE(read("NewConfirm", "Content").starts_with("You have begun to pay for another of these offers"));
  // The offer is switched off while the question stands, so the OK must look again and pay
  // nothing.
  receive(msg::GS2U_ActivityOpenList{});
  press("NewConfirm", "OK");
  EXPECT_EQ(asked().find("A phone"), std::string::npos) << "it was switched off meanwhile";
  EXPECT_FALSE(buys(large));
  press("NewConfirm", "OK");
  EXPECT_TRUE(asked().starts_with("A phone"));
  // Closes only the payment for the large gift. The one for the small gift has been open since the
  // start, so the player is still asked.
  paid(large, 145005);
  EXPECT_FALSE(buys(small)) << "only the other one was given up";
}

TEST_F(Recharges, WhoeverHasLoggedInAgainIsAskedBeforeTheyPayTwice) {
  const std::string gift = offeredProduct("FIRSTGIFT1")->item;
  const msg::PlayerBaseInfo me{.m_id = PlayerInfo::me().id};
  EXPECT_TRUE(payFor(gift));
  // Drops the state of the account, as a new login does. The open payment belongs to the player's
  // id and has to come back with it.
  AnyModuleState::renewAccount();
  receive(me);
  EXPECT_FALSE(payFor(gift)) << "the bank may still agree";
  // The result comes before the game knows who plays. For another player it must leave the first
  // one's payment open. For the first player it closes that payment, and the payFor() below then
  // opens a new one.
  for (const int64_t player : {me.m_id + 1, me.m_id}) {
    AnyModuleState::renewAccount();
    paid(gift);  // ahead of what tells who plays
    receive(msg::PlayerBaseInfo{.m_id = player});
    tick(10);
    EXPECT_TRUE(payFor(gift)) << "this player has no payment open";
    AnyModuleState::renewAccount();
    receive(me);
    EXPECT_FALSE(payFor(gift)) << "the first player has one";
  }
}

// The bank has agreed. The server tells what was bought before it tells the result of the payment.
TEST_F(Recharges, WhatHasBecomeThePlayersWhileTheyWereAskedIsPaidOnce) {
  opens({91, 262});
  receive(msg::GS2U_ActivityOpenList{{{30}, {205}}});
  const auto value = [this](int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{index, value}}});
  };
  value(13, 3);
  // Value 23 at 100 leaves the repeated offer to be bought; when it turns to 2 below, the offer is
  // the player's.
  value(23, 100);
  table("rebate", "ID DirectPurchase2\n10744 CONTINUEGIFT\n");
  // Each case has a way to buy and the news by which the server tells that it was bought. The news
  // isn't the result of the payment, so the payment itself still counts as open.
  const struct {
    std::string_view what;
    Callback<> buy, comes;
  } all[] = {
      {"a pack of the day's sale", [] { buyDayPack(1); }, [this] { receive(msg::GS2U_recharge_buy{1}); }},
      {"what is offered once more", RechargeRewardsManager::buyRepeatRechargeOffer, [=] { value(23, 2); }},
      {"the subscription",
       [this] {
         VipScreenManager::openVipPage(VipScreenManager::VipPage::Subscribe);
         press("SubscribePanel", "Btn_Buy");
       },
       [=] { value(21, int64_t(timer::time()) + 86400); }}};
  for (const auto& [what, buy, comes] : all) {
    asked();
    buy();
    EXPECT_TRUE(asked().starts_with("A phone")) << what;
    tick(4);
    buy();
    tick();
    // What was bought arrives between the question and the OK. The purchase has to check again
    // after the answer, or the player would pay twice for one thing.
    comes();
    press("NewConfirm", "OK");
    EXPECT_EQ(asked().find("A phone"), std::string::npos) << what;
  }
}

TEST_F(Recharges, WhatMinorsPayCountsForTheMonth) {
  receive(msg::GS2U_ActivityOpenList{{{AntiAddictionManager::limitsPayment}}});
  AntiAddictionManager::setAge(12);
  // In one case the game adds the 30 itself when the result comes. In the other the server has
  // told the new sum first, and adding to it would make 60.
  for (const bool tellsAnew : {false, true}) {
    msg::GS2U_game_fcm_info limits{.m_rechargeList = {{8, 0, 0}, {16, 50, 80}, {18, 100, 400}}};
    receive(limits);
    EXPECT_TRUE(payFor("181202"));
    limits.m_monthly_recharge = 30;
    if (tellsAnew) receive(limits);
    paid("181202");
    press("RechargeSucess", "Btn_Quit");
    EXPECT_EQ(AntiAddictionManager::limits().monthRecharge, 30);
    tick(3);
  }
  // Two payments are open before either result comes. Each result must count for one of them: 30 +
  // 30 + 30 = 90.
  for (int payment = 0; payment < 2; ++payment, tick(4)) payFor("181202");
  for (int payment = 0; payment < 2; ++payment) paid("181202");
  EXPECT_EQ(AntiAddictionManager::limits().monthRecharge, 90) << "each that was pending";
}

TEST_F(Recharges, WhatIsPaidAfterANewLoginCountsOnceForTheMonth) {
  const msg::PlayerBaseInfo me{.m_id = PlayerInfo::me().id};
  const struct {
    // A payment of 30 is open while the month stands at 50, and the sum told at the new login
    // shows whether it is in there already. 50 still lacks it and becomes 80, while 80 has it. A
    // smaller sum means a new month: 0 becomes 30, and 30 has it already.
    int64_t before, told, sum;
    std::string_view why;
  } logins[] = {
      {50, 50, 80, "the bank agrees afterwards"},
      {50, 80, 80, "it had agreed before"},
      {50, 0, 30, "a new month has begun"},
      {50, 30, 30, "it had agreed in the new month"}};
  for (const auto& [before, told, sum, why] : logins) {
    receive(msg::GS2U_game_fcm_info{.m_monthly_recharge = before});
    EXPECT_TRUE(payFor("181202"));
    AnyModuleState::renewAccount();
    // The sum comes before the message that tells who plays, so it has to be compared with the
    // open payment later.
    receive(msg::GS2U_game_fcm_info{.m_monthly_recharge = told});
    receive(me);
    paid("181202");
    EXPECT_EQ(AntiAddictionManager::limits().monthRecharge, sum) << why;
  }
}

TEST_F(Recharges, EachOfTwoPaymentsCountsOnceForTheMonth) {
  const msg::PlayerBaseInfo me{.m_id = PlayerInfo::me().id};
  const auto sum = [] { return AntiAddictionManager::limits().monthRecharge; };
  // 181201 costs 6 and 181202 costs 30. The 30 are settled before the login, which makes 80. If
  // the server then tells 80, the 6 are still to be added; if it tells 86, they are in it.
  for (const int64_t told : {80, 86}) {  // the bank agrees to the second after the new login, or before
    receive(msg::GS2U_game_fcm_info{.m_monthly_recharge = 50});
    for (const auto item : {"181201", "181202"}) EXPECT_TRUE(payFor(item));
    paid("181202");
    EXPECT_EQ(sum(), 80);
    AnyModuleState::renewAccount();
    receive(msg::GS2U_game_fcm_info{.m_monthly_recharge = told});
    receive(me);
    paid("181201");
    EXPECT_EQ(sum(), 86);
    paid("181201");
    EXPECT_EQ(sum(), 86) << "the server has told the same result twice";
  }
}

TEST_F(Recharges, ThatItIsPaidShowsUntilThePlayerHasReadIt) {
  payFor("181202");
  tick(4);
  payFor("181202");
  // Not through paid(), which would let time pass: here the map changes before the card has had
  // time to open.
  receive(msg::GS2U_NewRechargeResult2{.m_itemid = "181202"});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});  // the game had slept meanwhile
  tick(3);
  EXPECT_EQ(read("RechargeSucess", "Text"), "450 diamonds are yours.");
  // The second result finds a card that hasn't been read. It waits its turn and then has its own
  // text, without the bonus of the first time.
  paid("181202");
  press("RechargeSucess", "Btn_Quit");
  tick(1);
  EXPECT_EQ(read("RechargeSucess", "Text"), "It is paid.") << "it was no first time";
  press("RechargeSucess", "Btn_Quit");
  tick(3);
  EXPECT_FALSE(isOpen("RechargeSucess"));
}

TEST_F(Recharges, ThatThePlayerHasSubscribedShowsUntilTheyHaveReadIt) {
  constexpr auto card = "SubscribeSuccessPanel";
  // Entering a map closes what is open. An unread card has to come back after it, and one that was
  // read must not.
  const auto load = [this] {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
    tick(3);
  };
  receive(msg::GS2U_NewRechargeResult2{.m_itemid = offeredProduct("SUBSCRIBE_MONTH")->item});
  tick(1);
  load();
  press(card, "Btn_Quit");
  load();
  EXPECT_FALSE(isOpen(card));
  receive(msg::GS2U_NewRechargeResult2{.m_itemid = offeredProduct("SUBSCRIBE_MONTH")->item});
  tick(1);
  // At the login screen the card isn't kept for later, though nobody has read it.
  GameStates::BackToLogin();
  tick(5);
  EXPECT_FALSE(isOpen(card));
}

TEST_F(Recharges, OthersWaitUntilAllCardsAreRead) {
  for (int card = 0; card < 2; ++card) receive(msg::GS2U_NewRechargeResult2{.m_itemid = "181202"});
  bool othersShow = false;
  // Queued behind two cards. The payments hold the queue until the last card is closed, so closing
  // the first one must not let others in.
  PopupManager::openInTurn([&] { othersShow = true; });
  tick(2);
  press("RechargeSucess", "Btn_Quit");
  tick(2);
  EXPECT_TRUE(isOpen("RechargeSucess"));
  EXPECT_FALSE(othersShow);
  press("RechargeSucess", "Btn_Quit");
  tick(3);
  EXPECT_FALSE(isOpen("RechargeSucess"));
  EXPECT_TRUE(othersShow);
}

TEST_F(Recharges, ThatItIsPaidDoesntShowAtTheLogin) {
  receive(msg::GS2U_NewRechargeResult2{.m_itemid = "181202"});
  // Lets the card come up first, so that going back to the login has something to take away. The
  // five seconds after it show that it doesn't return.
  tick(1);
  GameStates::BackToLogin();
  tick(5);
  EXPECT_FALSE(isOpen("RechargeSucess"));
}

TEST_F(Recharges, WhatIsSwitchedOffIsNotPaidFor) {
  // An empty list switches every activity off. What is offered must be checked where it is bought,
  // since these calls don't go through a button that could be hidden.
  receive(msg::GS2U_ActivityOpenList{});
  const auto firstGift = offeredProduct("FIRSTGIFT1")->item;
  RechargeRewardsManager::buyFirst(firstGift);
  RechargeRewardsManager::buyRepeatRechargeOffer();
  buyDayPack(1);
  DailyPacksManager::buy(1);
  buyLifeCard(1);
  tick();
  // The life card asks before it is paid for, and even the OK must not reach the phone.
  press("NewConfirm", "OK");
  EXPECT_EQ(asked().find("A phone"), std::string::npos);
}

TEST_F(Recharges, PricesStandInFull) {
  EXPECT_EQ(str(priceText(149000), ' ', priceText(6.5), ' ', priceText(12)), "¥149000 ¥6.5 ¥12");
  // Neither number is exact: 6.99F is 6.98999977 as a double, and (0.7 + 0.1) * 10 is a little
  // below 8. The text has to round without cutting off the decimals.
  EXPECT_EQ(str(priceText(double(6.99F)), ' ', priceText((0.7 + 0.1) * 10)), "¥6.99 ¥8");
}

TEST_F(Recharges, WhatIsPaidLeadsOn) {
  std::string heard;
  auto hears = [&](std::string_view event) {
    return eventHub::subscribe(event, [&heard, event](const Value&) { heard += str(event, ' '); });
  };
  // These have to be kept as long as the events are to be heard, and heard collects the names in
  // the order they come.
  const Subscription events[]{
      hears("GS2U_UpGloryBadgeRet"), hears("FRechargeBtChangeState"), hears("ContinueRechargeBtChangeState")};
  paid(offeredProduct("BPCODE3")->item);
  paid(offeredProduct("FIRSTGIFT2")->item);
  paid(offeredProduct("CONTINUEGIFT")->item);
  // The result has come, but the values that show the gift as the player's haven't. Until then the
  // game has to remember the purchase itself, or it would sell the gift again.
  EXPECT_FALSE(payFor(offeredProduct("CONTINUEGIFT")->item))
      << "the server hasn't told yet that it is the player's";
  EXPECT_FALSE(payFor(offeredProduct("FIRSTGIFT1")->item)) << "nor that another one was the first";
  EXPECT_EQ(asked(), "The last one isn't over yet.|The last one isn't over yet.");
  forgetSent();
  paid(offeredProduct("NDAY_BUY2")->item);
  sent<msg::U2GS_DailyPackageReq>();
  EXPECT_EQ(heard, "GS2U_UpGloryBadgeRet FRechargeBtChangeState ContinueRechargeBtChangeState ");
  // Each of these leads to something of its own, so the general card stays away. DIRECT_BUY1 below
  // has nothing of its own and gets it.
  EXPECT_FALSE(isOpen("RechargeSucess"));
  paid(offeredProduct("SUBSCRIBE_MONTH")->item);
  press("SubscribeSuccessPanel", "Btn_Quit");
  opens({225});
  paid(offeredProduct("WEEKY_CARD")->item);
  EXPECT_EQ(asked(), "The week card is yours.");
  EXPECT_TRUE(isOpen("RechargePanel"));
  paid(offeredProduct("DIRECT_BUY1")->item);
  EXPECT_EQ(read("RechargeSucess", "Text"), "It is paid.");
}

TEST_F(Recharges, InTheEditorTestersAreGivenWhatTheyBuy) {
  // In the editor no phone is asked. The purchase goes to the server as a chat command with the
  // price for the player's level of trust left out: diamonds, platform, the product's code and its
  // item, with tt as the code for a pack.
  headless::platform().name = "WindowsEditor";
  forgetSent();
  payFor("181202");
  payFor(offeredProduct("FIRSTGIFT2")->item);
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "#recharge1 300 10744 tt 181202");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "#recharge1 300 10744 FIRSTGIFT2 191702");
}

TEST_F(Recharges, ALifeCardTellsWhatItGivesForTheDaysBefore) {
  opens({244});
  receive(msg::GS2U_ActivityOpenList{{{188}}});
  auto asks = [this](int64_t card, int64_t day) {
    // Sets the day by the server's time. Card 1 gives 50 a day for at most 4 days: on day 3 two
    // days are missed, which makes 100, and on day 99 the limit holds it at 200. On day 1 nothing
    // is missed, and the text leaves the sentence out.
    receive(msg::GS2U_ServerTime{day});
    buyLifeCard(card);
    tick();
    return read("NewConfirm", "Content");
  };
  EXPECT_EQ(asks(2, 1), "Buy the big life card?");
  EXPECT_EQ(asks(1, 3), "Buy the life card? For the days you have missed it gives 100.");
  EXPECT_EQ(asks(1, 99), "Buy the life card? For the days you have missed it gives 200.");
  EXPECT_EQ(asked(), "");
  press("NewConfirm", "OK");
  EXPECT_EQ(asked(), "A phone would ask you to pay 98 (181212)");
  tick(3.1);
  buyLifeCard(1);
  tick();
  // Bit 16 of value 14 tells that card 1 is the player's. It comes while the question stands, so
  // the OK may only say so and not pay.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{14, 1 << 16}}});
  press("NewConfirm", "OK");
  EXPECT_EQ(asked(), "This card is yours already.");
}

TEST_F(Recharges, TheDaysSaleShowsOnceTheFirstRewardIsTaken) {
  auto shows = [this] {
    tick(1);
    return sees("NewMainMenuPanel", "Daily offers");
  };
  // Value 13 holds bits. 1 alone isn't enough; with 3 the first reward is taken as well, and the
  // sale shows.
  auto first = [this](int64_t bits) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{13, bits}}});
  };
  int64_t back = 0;
  openDaySale([&] { ++back; });
  EXPECT_EQ(asked(), "The offers of the day aren't open now.");
  EXPECT_EQ(back, 1) << "whoever closed a screen for it has it again";

  receive(msg::GS2U_ActivityOpenList{{{30}}});
  first(1);
  opens({91});
  EXPECT_FALSE(shows());
  first(3);
  EXPECT_TRUE(shows());
  forgetSent();
  press("NewMainMenuPanel", "Daily offers");
  sent<msg::U2GS_RebateItemCfgList>();
  // Only the first and the last pack have a name; the empty ones keep their places, so that the
  // index in the list still names the pack.
  receive(msg::GS2U_RebateItemCfgList{
      {{.m_gold = 15, .m_price = 2, .m_rebateAward = {.m_name = "Crumbs"}},
       {},
       {},
       {.m_rebateAward = {.m_name = "Gift"}}}});
  EXPECT_EQ(column("DayDirectRechargePanel", "Packs", "Name"), "Crumbs|||Gift");
  press("DayDirectRechargePanel", "Packs/0/Btn_Get");
  // The price of 2 comes from the server's list, and the product that is paid for has to cost the
  // same.
  EXPECT_EQ(asked(), "A phone would ask you to pay 2 (181208)") << "our own list follows the sale";
  press("DayDirectRechargePanel", "Packs/3/Btn_Get");
  receive(msg::GS2U_recharge_buy{0, 0, 0, 1});
  EXPECT_FALSE(sees("DayDirectRechargePanel", "Packs/3/Btn_Get"));
  press("DayDirectRechargePanel", "Btn_Quit");
  EXPECT_TRUE(shows());
  // With all four packs taken there is nothing left to sell, and the entry goes.
  receive(msg::GS2U_recharge_buy{1, 1, 1, 1});
  EXPECT_FALSE(shows());
  const msg::GS2U_VariantDataSetAll counts{.m_variant_type = 2};
  receive(counts);  // as at each login
  // A day passes by the clock alone. The packs may be offered again only when the server has sent
  // its new counts, or the player would see a sale the server still regards as used up.
  timer::set_cur_ser_time(timer::time() + 86400);
  EXPECT_FALSE(shows()) << "midnight on this device, but not for the server";
  receive(counts);
  EXPECT_TRUE(shows());
  receive(msg::GS2U_recharge_buy{1, 1, 1, 1});
  receive(msg::GS2U_sendCloseFuncIDList{{91}});
  receive(msg::GS2U_recharge_buy{});
  EXPECT_TRUE(shows());
}

TEST_F(Recharges, TheDaysSaleShowsWhateverTheServerTellsFirst) {
  receive(msg::GS2U_ActivityOpenList{{{30}}});
  // Function 91 is told before value 13 here, where the test above sends the value first. The
  // entry must appear in both orders.
  receive(msg::GS2U_sendCloseFuncIDList{{91}});
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 1, .m_info_list = {{13, 3}}});
  tick(1);
  EXPECT_TRUE(sees("NewMainMenuPanel", "Daily offers"));
}

TEST_F(Recharges, TheCarnivalRemembersWhatWasClaimed) {
  setCarnivalRewardTaken(5, 2);
  EXPECT_TRUE(isCarnivalRewardTaken(5, 2));
  // The server's list replaces what was noted here: reward 2 of 5 isn't in it and no longer counts
  // as taken.
  receive(msg::GS2U_carnival_give_award_info{{{.m_id = 6, .m_index_list = {3, 4}}}});
  EXPECT_FALSE(isCarnivalRewardTaken(5, 2));
  EXPECT_TRUE(isCarnivalRewardTaken(6, 4));
  EXPECT_FALSE(carnivalIsRed());
  // The second number tells whether something waits: nothing for 6, one for 7. So 7 alone is red
  // and is the one to lead to.
  receive(msg::GS2U_carnival_give_award_rea_point{{{6, 0}, {7, 1}}});
  EXPECT_TRUE(carnivalIsRed());
  EXPECT_EQ(waitingCarnivalReward(), 7);
  EXPECT_FALSE(isCarnivalRewardRed(6));
  EXPECT_TRUE(isCarnivalRewardRed(7));
}

}  // namespace
