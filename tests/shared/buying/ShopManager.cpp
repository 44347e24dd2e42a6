/*
 * Plays the server for the shop manager: a test asks for prices or opens a purchase, sends the
 * reply itself, and then compares what the callbacks and floating texts left behind with the
 * purchase lines that went out. The fixture's shortcut table decides which shop is asked: herbs
 * are in shops 1 and 4, horns in 9, keys in 1. A purchase stays under way until its
 * acknowledgement arrives, so the tests send one before they expect the next purchase to go out.
 */
#include "shared/buying/ShopManager.h"

#include "core/eventHub.h"
#include "headless/Battle.h"
#include "headless/Networker.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"

namespace {

using namespace ShopManager;
using msg::ShopGoodsRecord;
constexpr int64_t herb = 20001, horn = 20002, key = 20003, diamonds = CurrencyType::diamonds;

// The price is for the whole pack of the given pieces, not for one piece. Old and current price
// are equal, so no discount plays a part.
ShopGoodsRecord good(int64_t id, int64_t itemId, int64_t price, int64_t pieces = 1) {
  return {
      .m_shopDataID = id,
      .m_item = {.m_itemDataID = itemId, .m_oldCount = pieces},
      .m_currency1 = {.m_currencyType = diamonds, .m_price = price, .m_oldPrice = price}};
}

struct QuickBuys : InGame {
  QuickBuys() {
    table("Item", "ID Name BagType\n20001 Herb 1\n20002 Horn 22\n20003 Key 1\n1011 Diamonds 1");
    table("ItemShortcutShop", "ID ShopId ShopIdTwo\n20001 1 4\n20002 9 9\n20003 1 0\n20004 3 0");
    table("ShopShow", "ID Type\n1 1\n9 2\n3 3");
    for (auto [key, value] :
         {std::pair("AutoExport1180", "nowhere "),
          {"AutoExport1181", "none"},
          {"AutoExport1183", "old prices"},
          {"SHOP_REFRESH", "changed"},
          {"VIP_Weekly_Buy_Succ", "bought"}})
      text(key, value);
    money(diamonds, 1000);
    // Drops whatever the setup itself sent, so that a test sees only its own requests.
    forgetSent();
  }

  Callback<> hears(std::string what) {
    return [this, what] { heard += what + ' '; };
  }
  Callback<const Prices&> hearsPrices(std::string what) {
    return [this, what](const Prices& prices) {
      heard += what;
      for (const auto& [item, price] : prices) heard += str('=', price.totalPrice);
      heard += ' ';
    };
  }
  // Callbacks stand before the floating texts, in whatever order they really came. Reading empties
  // both, so each call tells only what happened since the last one.
  std::string came() { return std::exchange(heard, "") + floatTexts(); }

  void tellPrices(int64_t shop, int64_t time, List<ShopGoodsRecord> goods) {
    receive(msg::GS2U_GetShopDataInfoRet{.m_data_list = {{shop, time, std::move(goods)}}});
  }
  // Unlike tellPrices this also runs a frame, so that a window opened by the reply is ready to be
  // read and pressed.
  void tellGoods(int64_t shop, int64_t time, List<ShopGoodsRecord> goods) {
    receive(msg::GS2U_ShopDataListAck{.m_shopID = shop, .m_shopInfo = {shop, time, std::move(goods)}});
    tick();
  }
  std::string bought() {  // shop, time, good and count of each line that went out
    std::string lines;
    for (const auto& line : sent<msg::U2GS_ShopBuyNew>().m_buy_list)
      lines += str(line.m_shopID, '/', line.m_shopTime, '/', line.m_shopDataID, 'x', line.m_count, ' ');
    return lines;
  }
  std::string heard;
};

TEST_F(QuickBuys, PricesGoToWhoeverAskedForThem) {
  askPrices({{herb, 3}, {key, 1}}, hearsPrices("first"), hears("failed"));
  askPrices({{horn, 2}}, hearsPrices("second"), hears("failed"));
  const auto request = sent<msg::U2GS_GetShopDataInfoReq>();
  // Herb and key share shop 1 and travel in one question. The horns' question is a separate one,
  // though it was asked before any reply came.
  ASSERT_EQ(request.m_data_list.size(), 1);
  EXPECT_EQ(request.m_data_list[0].m_item_id_list, (List{herb, key}));
  tellPrices(1, 100, {good(5, herb, 20), good(6, key, 7)});
  tellPrices(9, 200, {good(5, horn, 30)});
  // Each asker hears totals for the number wanted: 3 x 20 = 60 and 1 x 7 = 7 for the first, 2 x 30
  // = 60 for the second.
  EXPECT_EQ(came(), "first=60=7 second=60 ");

  buyQuickly({{herb, 3}, {horn, 2}}, hears("got"), {}, 0, hears("failed"));
  EXPECT_EQ(bought(), "1/100/5x3 9/200/5x2 ") << "each from its own shop";
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(came(), "got bought");
  // Prices count for one purchase. The same call without a new question fails and shows the text
  // of AutoExport1183.
  buyQuickly({{herb, 3}}, hears("got"), {}, 0, hears("failed"));
  EXPECT_EQ(came(), "failed old prices");
}

TEST_F(QuickBuys, TwoShopsStandSideBySide) {
  Offers offers;
  askPricesInAllShops({{herb, 2}}, [&](const Offers& told) { offers = told; });
  EXPECT_EQ(sent<msg::U2GS_GetShopDataInfoReq>().m_data_list.size(), 2);
  // Both shops sell herbs under different good ids and times, so a mix-up between them would show
  // in the line that is bought.
  receive(msg::GS2U_GetShopDataInfoRet{
      .m_data_list = {{1, 100, {good(5, herb, 20)}}, {4, 300, {good(8, herb, 30)}}}});
  EXPECT_EQ((offers[{1, herb}].totalPrice), 40);
  EXPECT_EQ((offers[{4, herb}].totalPrice), 60);
  buyQuickly({{herb, 2}}, {}, {}, 4);
  EXPECT_EQ(bought(), "4/300/8x2 ");
}

// Exactly one of the two callbacks is called, and only once.
TEST_F(QuickBuys, WhatFailsIsHeardOnce) {
  auto ask = [&](int64_t item) { askPrices({{item, 1}}, hearsPrices("told"), hears("failed")); };
  // Item 7 has no row in the shortcut table, so the question fails at once, without any reply from
  // a server.
  ask(7);
  EXPECT_EQ(came(), "failed nowhere 7");
  ask(herb);
  receive(msg::GS2U_GetShopDataInfoRet{.m_err_code = 3});
  EXPECT_TRUE(came().starts_with("failed "));
  ask(herb);
  tellPrices(1, 100, {good(6, key, 7)});
  EXPECT_EQ(came(), "failed none") << "it isn't sold there";
  ask(herb);
  // The connection comes back while a question is open. The question must neither fail nor be
  // forgotten: its callback hears the price from the next reply, and hears it once.
  eventHub::emit("ioc_reconnect");
  tellPrices(1, 100, {good(5, herb, 20)});
  EXPECT_EQ(came(), "told=20 ") << "it is asked again";
  // Two equal questions get two equal replies. Each asker is told exactly once, so neither reply
  // may serve a question twice.
  for (int i = 0; i < 2; ++i) ask(herb);
  for (int i = 0; i < 2; ++i) tellPrices(1, 100, {good(5, herb, 20)});
  EXPECT_EQ(came(), "told=20 told=20 ") << "two features may want to know the same";

  openQuickPurchase(herb, {.failed = hears("failed")});
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 3});
  EXPECT_TRUE(came().starts_with("failed "));
  // The goods arrive after the purchase has failed already. They must not open a window that
  // nobody waits for any more.
  tellGoods(1, 100, {good(4, herb, 20)});
  EXPECT_FALSE(isOpen("buyPreviewPanel"));

  openQuickPurchase(herb, {.failed = hears("failed")});
  // This outlasts the wait for a reply, so the failure comes from the clock and not from a
  // message.
  tick(11);
  EXPECT_TRUE(came().starts_with("failed ")) << "no answer comes any more";
  openQuickPurchase(key);
  // The herb comes first in the list, but the window must show the key, which was asked for after
  // the herb's purchase had failed.
  tellGoods(1, 100, {good(4, herb, 20), good(6, key, 7)});
  EXPECT_NE(read("buyPreviewPanel", "Name").find("Key"), std::string::npos);
  press("buyPreviewPanel", "Btn_Quit");

  buyQuickly({{herb, 1}}, hears("got"), {}, 0, hears("failed"));
  // The second purchase is refused at once through its own callback. The first one's callbacks
  // stay untouched and hear the refusal that the server sends next.
  buyQuickly({{herb, 1}}, hears("got"), {}, 0, hears("again"));
  EXPECT_EQ(came(), "again old prices") << "one purchase is under way";
  receive(msg::GS2U_ShopBuyAckNew{.m_errorCode = 117008});
  EXPECT_EQ(came(), "failed changed");
  // No purchase is waiting now, so the general text appears but no callback is called a second
  // time.
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(came(), "bought");
}

TEST_F(QuickBuys, OneItemIsBoughtInAWindow) {
  auto buy = [&](int64_t item, int64_t count) {
    // A closed window and a failure leave the same word, so that a purchase that reported both
    // would show up as two words.
    openQuickPurchase(
        item, {.bought = [&](int64_t items) { heard += str("got ", items, ' '); },
               .failed = hears("failed"),
               .closed = hears("failed"),
               .first = count});
  };
  buy(herb, 1);
  // Both windows are asked for before either reply arrives. The second reply's window replaces the
  // first, which counts as closing it.
  buy(herb, 3);
  tellGoods(1, 100, {good(4, herb, 20)});
  tellGoods(1, 100, {good(4, herb, 20)});
  EXPECT_EQ(came(), "failed ") << "its window has given way to the next";
  press("buyPreviewPanel", "Btn_Quit");
  EXPECT_EQ(came(), "failed ") << "the player wants none";

  buy(horn, 12);
  // Horns lie in bag type 22 and not in the common bag. The window has to count the 3 that are
  // there.
  receive(msg::GS2U_item_bag_list{
      {{.m_bag_type = 22, .m_item_list = {{.m_id = 1, .m_cfg_id = horn, .m_amount = 3}}}}});
  tellGoods(9, 200, {good(4, herb, 20), good(5, horn, 30, 10)});
  // 12 horns in packs of ten make 2 packs. The number shown, and later the one sent, counts packs
  // and not horns.
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "2") << "packs of ten";
  EXPECT_NE(read("buyPreviewPanel", "Have").find('3'), std::string::npos) << "of a feature's own bag";
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_FALSE(isOpen("buyPreviewPanel"));
  EXPECT_EQ(bought(), "9/200/5x2 ");

  buy(herb, 1);
  tellGoods(1, 100, {good(4, herb, 20)});
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_TRUE(isOpen("buyPreviewPanel")) << "nothing went out as long as the horns are on their way";
  receive(msg::GS2U_ShopBuyAckNew{});
  // The callback hears 2 x 10 = 20 horns. The warning comes from the herb window's button, pressed
  // while the horns were still unanswered; that window stayed open and can buy afterwards.
  EXPECT_EQ(came(), "got 20 The last one isn't over yet.|bought");
  press("buyPreviewPanel", "Btn_Buy");
  receive(msg::GS2U_ShopBuyAckNew{.m_errorCode = 117008});
  EXPECT_EQ(came(), "failed changed");

  buy(key, 1);
  // The reply lists only herbs, so the key can't be offered: the error is logged and the purchase
  // fails with the text for goods that aren't sold.
  tellGoods(1, 100, {good(4, herb, 20)});
  EXPECT_TRUE(logged("该商店中不存在该物品,shopID:1"));
  // Shop 3 does list this item, but the shop is of type 3, and so the purchase fails in the same
  // way as the missing key.
  buy(20004, 1);
  tellGoods(3, 100, {good(4, 20004, 20)});
  EXPECT_EQ(came(), "failed failed none|none") << "an activity's shop sells nothing quickly";
  EXPECT_FALSE(isOpen("buyPreviewPanel"));
}

TEST_F(QuickBuys, WhatComesInPacksIsPaidByThePack) {
  struct Case {
    int64_t inPack, wanted, packs;
  };
  // The number of packs is rounded up: 23 wanted by fives gives 5 packs, 5 x 30 = 150 to pay and
  // 25 items received. A pack size of 0 counts as 1, so 3 wanted stay 3 packs.
  for (const auto [inPack, wanted, packs] : {Case{10, 10, 1}, {10, 11, 2}, {5, 23, 5}, {0, 3, 3}}) {
    SCOPED_TRACE(str(wanted, " by ", inPack));
    const auto herbs = good(5, herb, 30, inPack);
    askPrices({{herb, wanted}}, hearsPrices("told"));
    tellPrices(1, 100, {herbs});
    EXPECT_EQ(came(), str("told=", packs * 30, ' '));
    buyQuickly({{herb, wanted}}, {});
    EXPECT_EQ(bought(), str("1/100/5x", packs, ' '));
    receive(msg::GS2U_ShopBuyAckNew{});
    // Time passes and the texts are thrown away, so that the window below starts without anything
    // left from the quick purchase.
    tick(3);
    came();

    int64_t items = 0;
    openQuickPurchase(herb, {.bought = [&](int64_t count) { items = count; }, .first = wanted});
    tellGoods(1, 100, {herbs});
    EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), str(packs));
    press("buyPreviewPanel", "Btn_Buy");
    receive(msg::GS2U_ShopBuyAckNew{});
    // The callback is told items and not packs, and so possibly more than were wanted: 11 by tens
    // gives 20.
    EXPECT_EQ(items, packs * std::max<int64_t>(inPack, 1));
    forgetSent();
    tick(3);
    came();
  }
}

// The shop tells its goods anew while the player is asked whether diamonds may pay for what costs bound ones.
TEST_F(QuickBuys, AYesBuysWhatWasAskedFor) {
  text("Notice_Changed", "look again");
  // With 5 bound diamonds in hand, a price of 20 leaves 15 for diamonds to pay, and that is what
  // brings up the question.
  money(CurrencyType::boundDiamonds, 5);
  auto bound = [](int64_t id, int64_t item, int64_t price) {
    ShopGoodsRecord goods = good(id, item, price);
    goods.m_currency1.m_currencyType = CurrencyType::boundDiamonds;
    return goods;
  };
  // Each case is the list that arrives during the question. The player could still pay 900, with 5
  // bound ones and 895 diamonds, so in the last case it is the changed price that stops the
  // purchase and not a lack of money. The price of another good, as in the second case, doesn't
  // matter.
  const struct {
    List<ShopGoodsRecord> goods;
    std::string bought, read;
  } cases[] = {
      {{bound(4, herb, 20)}, "1/200/4x1 ", ""},
      {{bound(4, herb, 20), bound(6, key, 900)}, "1/200/4x1 ", ""},
      {{bound(4, herb, 900)}, "", "look again"},
  };
  for (const auto& [goods, lines, read] : cases) {
    openQuickPurchase(herb);
    tellGoods(1, 100, {bound(4, herb, 20)});
    press("buyPreviewPanel", "Btn_Buy");
    tick();
    // A new question to shop 1 makes its goods and its time change behind the open question. The
    // line that is bought must carry the new time 200 and not 100.
    askForStock(1, {});
    tellGoods(1, 200, goods);
    // The question for the stock is dropped here, so that only what the player's yes sends is
    // looked at.
    forgetSent();
    press("NewConfirm", "Buttons/1");
    if (read.empty()) {
      EXPECT_EQ(bought(), lines);
      receive(msg::GS2U_ShopBuyAckNew{});
      tick(3);
    }
    EXPECT_EQ(came(), read.empty() ? "bought" : read);
    EXPECT_TRUE(sentNothing());
    EXPECT_EQ(isOpen("buyPreviewPanel"), !read.empty()) << "it tells the new price";
  }
  press("buyPreviewPanel", "Btn_Quit");

  openQuickPurchase(herb);
  // Both items are asked for before any reply, so the second reply can open the key's window while
  // the herb's question is still open.
  openQuickPurchase(key);
  tellGoods(1, 100, {bound(4, herb, 20)});
  press("buyPreviewPanel", "Btn_Buy");
  tick();
  tellGoods(1, 100, {bound(6, key, 900)});  // another good's window opens behind the question
  forgetSent();
  press("NewConfirm", "Buttons/1");
  // The yes was given to a herb for 20. It must not buy the key for 900, nor the herb whose window
  // has given way.
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("buyPreviewPanel"));
}

TEST_F(QuickBuys, WhatOthersLearnIsNoPriceThatThePlayerHasSeen) {
  askPrices({{herb, 1}}, hearsPrices("told"));
  tellPrices(1, 100, {good(5, herb, 20)});
  // Only askPrices puts a price before the player. What askAnew and askPricesOnce learn goes to
  // their callbacks and must not replace the offer that buyQuickly uses.
  askAnew({{herb, 1}}, hears("learned"));
  tellPrices(1, 200, {good(5, herb, 900)});
  askPricesOnce({{herb, 2}}, hearsPrices("too dear"));
  tellPrices(1, 200, {good(5, herb, 900)});
  EXPECT_EQ(came(), "told=20 learned too dear=1800 ");
  buyQuickly({{herb, 1}}, {});
  // The line keeps time 100, at which the herb cost 20. With time 200 the player would pay 900
  // without having seen it.
  EXPECT_EQ(bought(), "1/100/5x1 ") << "the server can refuse it";
}

TEST_F(QuickBuys, WhoeverOnlyWantsToKnowHoldsNobodyUp) {
  // Lets any earlier wait run out and drops its texts, so that the checks below see only the
  // silent question.
  tick(11);
  floatTexts();
  EXPECT_FALSE(headless::net::isWaiting());
  // Nothing is known about the herb yet, so there is no count. The question this sends must not
  // hold up the player, and when its reply never comes no text tells of it.
  EXPECT_FALSE(countForSale(herb));
  sent<msg::U2GS_GetShopDataInfoReq>();
  EXPECT_FALSE(headless::net::isWaiting());
  tick(11);
  EXPECT_EQ(came(), "");
}

TEST_F(QuickBuys, EachPurchaseCountsAgainstTheLimitOfItsGood) {
  auto limited = [](int64_t id, int64_t limit) {
    ShopGoodsRecord goods = good(id, herb, 20);
    goods.m_limitType = paramPerPeriod;
    goods.m_limitParam = limit;
    return goods;
  };
  auto buy = [&](int64_t id, int64_t count) {
    // The window gets its goods directly here, so no reply has to be played before the button is
    // pressed.
    openPurchase({1, 100, {limited(id, 9)}}, limited(id, 9), {.first = count});
    tick();
    press("buyPreviewPanel", "Btn_Buy");
    forgetSent();
  };
  askAnew({{herb, 1}}, {});
  tellPrices(1, 100, {limited(5, 9)});
  // No purchase has been made, so the whole limit of 9 is left. Only acknowledged purchases lower
  // it: 9 - 2 = 7, and later 7 - 3 = 4.
  EXPECT_EQ(countForSale(herb), 9);
  buy(5, 2);
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(countForSale(herb), 7);
  tick(3);
  buy(6, 2);  // the shop also sells the item as another good
  receive(msg::GS2U_ShopBuyAckNew{});
  // Good 6 is the same item, but the limit belongs to good 5. Counting by item would give 5 here.
  EXPECT_EQ(countForSale(herb), 7);
  tick(3);
  buy(5, 3);
  // The map changes between the purchase and its acknowledgement. The purchase must still be
  // counted when the answer arrives.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2380001});
  tick(1);
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(countForSale(herb), 4) << "wherever the player is by then";
}

TEST_F(QuickBuys, APotionThatComesAfterTheAnswerIsDrunkToo) {
  constexpr int64_t potion = 1100037;  // a potion that may be used in the city
  table("Item", "ID Name UseType UseParam1 BagType\n1100037 Potion 0 71 1");
  table("ItemShortcutShop", "ID ShopId\n1100037 1");
  // The potion may reach the bag before or after the shop's acknowledgement. Both orders must lead
  // to the use of that very stack.
  for (const bool isThere : {true, false}) {
    CommonNotice::DemonSquareUseExpBuffPanel.Open({});
    tick();
    press("DemonSquareUseExpBuffPanel", "Ts_Content/0/Btn_UseExpBuff");
    tellGoods(1, 100, {good(4, potion, 20)});
    press("buyPreviewPanel", "Btn_Buy");
    int64_t id = isThere ? own(potion) : 0;
    forgetSent();
    receive(msg::GS2U_ShopBuyAckNew{});
    if (!isThere) id = own(potion);
    tick();
    EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, id);
    receive(msg::GS2U_UseItem{.m_itemDBID = id});
    // The used potion leaves the bag, or the second round would find the first one's stack and
    // would not have to wait for its own.
    receive(msg::GS2U_item_bag_change{.m_bag_type = 1, .m_capacity = 99, .m_delete_item_list = {id}});
    tick(3);
  }
}

}  // namespace
