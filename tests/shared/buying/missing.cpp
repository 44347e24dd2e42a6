/*
 * Checks what happens when a screen finds an item missing: it asks for prices, offers a purchase,
 * and goes on with the player's plan once the purchase is acknowledged. The helpers play the
 * server, tellPrices for the price question, buyInWindow for a single item's window and bought for
 * the acknowledgement. What is missing is counted again at each press, so items that arrive in
 * between are neither bought nor paid for.
 */
#include "features/guardians/GuardianManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/TaskManager.h"
#include "shared/buying/Buying.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

namespace {

using msg::ShopGoodsRecord;
constexpr int64_t herb = 20001, key = 20002, shoes = 20003, owl = 20005, torch = 20006, lamp = 20007,
                  diamonds = CurrencyType::diamonds;

// Screens on which an item is missing offer to buy it. Each costs 10 in shop 1 and 16 in shop 4: the torch in
// coins, the lamp in bound diamonds, all others in diamonds.
struct Missing : InGame {
  Missing() {
    table(
        "Item",
        "ID Name UseType UseParam2\n20001 Herb 0 0\n20002 Key 0 0\n20003 Shoes 0 0\n20004 Box 4 20002\n20005 "
        "Owl 0 0\n20006 Torch 0 0\n20007 Lamp 0 0\n1001 Coins 0 0\n1011 Diamonds 0 0");
    table(
        "ItemShortcutShop",
        "ID ShopId ShopIdTwo\n20001 1 0\n20002 1 0\n20003 1 0\n20005 1 4\n20006 1 0\n20007 1 0");
    table("ShopShow", "ID Type\n1 1\n4 1");
    table("globalSetupText", "ID Param2\nFlying_Shoes [[20003]]\nBuySearch [[2,20002]]");
    money(diamonds, 1000);
    forgetSent();
  }
  // The good's id equals the item's id, so the lines that bought returns can be read as shop, item
  // and count.
  static ShopGoodsRecord good(int64_t shop, int64_t item) {
    const int64_t price = shop == 1 ? 10 : 16;
    return {
        .m_shopDataID = item,
        .m_item = {.m_itemDataID = item, .m_oldCount = 1},
        .m_currency1 = {
            .m_currencyType = item == torch  ? CurrencyType::coins
                              : item == lamp ? CurrencyType::boundDiamonds
                                             : diamonds,
            .m_price = price,
            .m_oldPrice = price}};
  }
  void tellPrices() {
    msg::GS2U_GetShopDataInfoRet reply;
    // The reply holds just the shops and items of the question, so a test fails if the screen asks
    // for too little.
    for (const auto& shop : sent<msg::U2GS_GetShopDataInfoReq>().m_data_list) {
      auto& told = reply.m_data_list.emplace_back(shop.m_shop_id, int64_t{100});
      for (int64_t item : shop.m_item_id_list) told.m_shop_data_list.push_back(good(shop.m_shop_id, item));
    }
    receive(reply);
    tick();
  }
  void buyInWindow() {
    // The shop comes from the request that was sent. The reply lists three goods whichever was
    // wanted, so the window has to find the right one.
    const int64_t shop = sent<msg::U2GS_ShopDataList>().m_shopID;
    msg::GS2U_ShopDataListAck reply{.m_shopID = shop, .m_shopInfo = {shop, 100}};
    for (int64_t item : {herb, key, shoes}) reply.m_shopInfo.m_shopDataList.push_back(good(shop, item));
    receive(reply);
    tick();
    press("buyPreviewPanel", "Btn_Buy");
  }
  std::string bought() {
    std::string lines;
    for (const auto& line : sent<msg::U2GS_ShopBuyNew>().m_buy_list)
      lines += str(line.m_shopID, ':', line.m_shopDataID, 'x', line.m_count, ' ');
    // The lines are read before the acknowledgement is played. What goes on afterwards is
    // therefore appended behind them, and its text shows that it ran.
    receive(msg::GS2U_ShopBuyAckNew{});
    tick();
    return lines + std::exchange(did, "");
  }
  std::string did;
  Callback<> goesOn = [this] { did += "goes on"; };
};

TEST_F(Missing, MaterialsAreBoughtTogether) {
  own(herb, 1);
  // One of the 3 herbs is there, so 2 herbs and 1 key are bought: 3 x 10 = 30 diamonds.
  CommonNotice::offerMissing({{.m_itemId = herb, .m_itemNum = 3}, {.m_itemId = key, .m_itemNum = 1}}, goesOn);
  tellPrices();
  EXPECT_EQ(
      read("BuyWithItem", "Cost"),
      str("<Item size=30 style=1 cfgid=1011>", CommonNotice::redOrGreen("30", false)));
  press("BuyWithItem", "btnSite/1");
  EXPECT_EQ(bought(), "1:20001x2 1:20002x1 goes on");

  // The torch costs 10 coins and only 9 are there. The price is told per currency, and only the
  // coins are marked as too many, while 2 herbs for 20 diamonds are affordable. Since the purchase
  // is paid whole, not even the herbs are bought.
  money(CurrencyType::coins, 9);
  CommonNotice::offerMissing(
      {{.m_itemId = herb, .m_itemNum = 3}, {.m_itemId = torch, .m_itemNum = 1}}, goesOn);
  tellPrices();
  EXPECT_EQ(
      read("BuyWithItem", "Cost"),
      str("<Item size=30 style=1 cfgid=1001>", CommonNotice::redOrGreen("10", true),
          " <Item size=30 style=1 cfgid=1011>", CommonNotice::redOrGreen("20", false)));
  press("BuyWithItem", "btnSite/1");
  tick();
  EXPECT_TRUE(sentNothing()) << "there aren't enough coins";
  EXPECT_TRUE(isOpen("GainWayPanel"));
  back();

  // The buy list already says what is to be bought and isn't reduced by the bag: one herb is
  // owned, and still 5 go out.
  CommonUI::raiseOrBuy(
      {.materials = CommonUI::RaiseAttempt::none,
       .buy = {{herb, 5}},
       .missingItem = herb,
       .upgrade = goesOn,
       .dayTag = "day"});
  tellPrices();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(bought(), "1:20001x5 goes on");
}

TEST_F(Missing, AGuardianIsBoughtInEitherShop) {
  table("GuardBaseNew", "ID Type\n20005 1");
  table("EquipGhostNew", "ID Type ActivationItem ActivationShow\n20005 1 [[20005,1]] [[20005,1]]");
  GuardianManager::activateGuard(owl);
  tellPrices();
  // Declining must leave nothing behind. The guardian can be chosen again, and prices are asked
  // for anew.
  back();  // the player declines
  EXPECT_TRUE(sentNothing());
  GuardianManager::activateGuard(owl);
  tellPrices();
  // Shop 1 takes 10 where shop 4 takes 16, and 10 / 16 is 6.25 tenths, shown as 6.2.
  EXPECT_NE(read("GuardBuyWithItem", "btnSite/0/Text").find("(6.2 tenths"), std::string::npos);
  press("GuardBuyWithItem", "btnSite/1");
  EXPECT_EQ(bought(), "4:20005x1 ");
  // The guardian is activated only after the purchase has been acknowledged, which bought does
  // above.
  EXPECT_EQ(sent<msg::U2GS_activeGuard>().m_guard_id, owl);
}

TEST_F(Missing, WhatHasComeMeanwhileIsntBought) {
  CommonNotice::offerMissing({{.m_itemId = herb, .m_itemNum = 3}}, goesOn);
  tellPrices();
  // Two of the three herbs arrive after the offer was shown. The first press therefore buys
  // nothing but asks for prices again, and the second buys the one still missing.
  own(herb, 2);
  press("BuyWithItem", "btnSite/1");
  tellPrices();
  press("BuyWithItem", "btnSite/1");
  EXPECT_EQ(bought(), "1:20001x1 goes on");
  CommonNotice::offerMissing({{.m_itemId = herb, .m_itemNum = 3}}, goesOn);
  tellPrices();
  // Now nothing is missing any more, so the press goes on without a purchase.
  own(herb, 3);
  press("BuyWithItem", "btnSite/1");
  EXPECT_EQ(std::exchange(did, ""), "goes on");
  CommonUI::raiseOrBuy(
      {.materials = CommonUI::RaiseAttempt::none,
       .buy = {{herb, 5}},
       .missingItem = herb,
       .upgrade = goesOn,
       .dayTag = "day"});
  tellPrices();
  // The offer was for 5 herbs on top of the 3 owned, so 8 are the goal. With 5 in the bag 3 are
  // still missing and the question comes again; with 8 the upgrade goes on without a purchase.
  own(herb, 5);
  press("NewConfirm", "Buttons/1");
  tellPrices();
  own(herb, 8);
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(std::exchange(did, ""), "goes on");
  EXPECT_TRUE(sentNothing());

  tick(3);
  CommonNotice::offerMissing({{.m_itemId = herb, .m_itemNum = 12}}, goesOn);
  // The offer was made with 8 herbs in the bag, so the first question was for 4. When its reply
  // comes only 1 is missing, which takes a second question before the window is right.
  own(herb, 11);  // the player gets some before the prices come
  tellPrices();
  tellPrices();
  press("BuyWithItem", "btnSite/1");
  EXPECT_EQ(bought(), "1:20001x1 goes on");

  // The lamp costs bound diamonds and the player has none, so a question about diamonds follows
  // the press. The bag must be looked at once more after the yes.
  CommonNotice::offerMissing({{.m_itemId = lamp, .m_itemNum = 1}}, goesOn);
  tellPrices();
  press("BuyWithItem", "btnSite/1");
  tick();
  own(lamp);  // during the question whether to pay with diamonds
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(std::exchange(did, ""), "goes on");
  EXPECT_TRUE(sentNothing());

  table("GuardBaseNew", "ID Type\n20005 1");
  table("EquipGhostNew", "ID Type ActivationItem ActivationShow\n20005 1 [[20005,1]] [[20005,1]]");
  GuardianManager::activateGuard(owl);
  tellPrices();
  // The guardian's item arrives while its offer is open. The button then activates it directly,
  // and no purchase goes out.
  own(owl);
  forgetSent();
  press("GuardBuyWithItem", "btnSite/1");
  EXPECT_EQ(sent<msg::U2GS_activeGuard>().m_guard_id, owl);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Missing, OneItemIsBoughtInAWindow) {
  // Three ways lead to the same window: a box that the server refuses to open, a flight that it
  // refuses, and the panel for keys. The item comes from the tables: the box's own row names its
  // key, and the setup texts name the shoes and the search's key. Only the panel was given
  // something to go on with.
  receive(msg::GS2U_UseItem{.m_errorCode = 144132, .m_itemDBID = own(20004)});
  buyInWindow();
  EXPECT_EQ(bought(), "1:20002x1 ");
  receive(msg::GS2U_TaskFlyToDestRet{.m_err_code = 105});
  buyInWindow();
  EXPECT_EQ(bought(), "1:20003x1 ");
  tick(0.3);
  CommonUI::BuyKeyPanel.Open({CommonUI::boxKeys, goesOn});
  press("BuySearch", "Btn_Buy");
  buyInWindow();
  EXPECT_EQ(bought(), "1:20002x1 goes on");
}

}  // namespace
