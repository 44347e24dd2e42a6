/*
 * Checks how the assistant spends money and items. A purchase goes in steps: buyItem asks the
 * shop, the answer decides whether the item is still wanted and can be paid, the order is sent,
 * and success is reported when the goods are in the bag. Uses of items form a queue in which each
 * waits for the answer to the one before. The fixture plays shop and server, and the callbacks
 * write into one string that came() reads and empties.
 */
#include "features/assistant/AssistantManager.h"
#include "headless/Buffs.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

using namespace AssistantManager;
using ShopManager::priceOf, ShopManager::priceOfOne;

namespace {

// The shop table lists the potion but not the nectar. Prices in bound diamonds come back as
// Cost{1000, ...}, with the id of the item Bound.
constexpr int64_t potion = 1100037, nectar = 1100038, bound = CurrencyType::boundDiamonds;

struct Purse : InGame {
  Purse() {
    table("Item", "ID Name UseParam1\n1100037 Potion 501\n1100038 Nectar 502\n1000 Bound 0\n");
    table("ItemShortcutShop", "ID ShopId\n1100037 1\n");
    table("ShopShow", "ID Type\n1 1\n");
    money(bound, 100);
    forgetSent();
  }
  // The text is copied into the callback, which may run long after the argument is gone.
  Callback<> hears(std::string what) {
    return [this, what] { heard += what; };
  }
  Callback<bool> hearsUse() {
    return [this](bool went) { heard += went ? "used" : "not used"; };
  }
  std::string came() { return std::exchange(heard, ""); }
  // A limitType of 0 means no limit. Otherwise limit is how many purchases are left, 0 being none,
  // and one purchase holds inPack items.
  void costs(int64_t price, int64_t limit = 0, int64_t limitType = 0, int64_t inPack = 1) {
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             50,
             {{.m_shopDataID = 5,
               .m_item = {.m_itemDataID = potion, .m_oldCount = inPack},
               .m_currency1 = {.m_currencyType = bound, .m_price = price, .m_oldPrice = price},
               .m_limitType = limitType,
               .m_limitParam = limit}}}}});
  }
  // Gives stack and amount in one string: "9x1" is one item from stack 9.
  std::string uses() {
    auto request = sent<msg::U2GS_UseItem>();
    return str(request.m_itemDBID, 'x', request.m_itemCount);
  }
  std::string heard;
  // isWanted reads this at each call, so a test can withdraw the wish while a purchase is under
  // way.
  bool stillWants = true;
  Function<bool()> isWanted = [this] { return stillWants; };
};

// Of 100 diamonds, three potions at 30 can be paid. Four would cost 120, and then nothing is
// bought, not three. A limit of the shop does lower the amount: with 2 left, a wish for 3 buys 2.
TEST_F(Purse, ItBuysWhatThePlayerCanPayWhole) {
  EXPECT_FALSE(priceOf(potion));
  costs(30);
  EXPECT_EQ(priceOf(potion), (Cost{1000, 30}));
  buyItem(potion, 3, hears("bought"), isWanted);
  costs(30);
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 3);
  EXPECT_EQ(came(), "");
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(came(), "");
  tick(3);
  EXPECT_EQ(came(), "") << "it isn't in the bag yet";
  own(potion, 3);
  tick(0.6);
  EXPECT_EQ(came(), "bought");
  tick(11);
  EXPECT_EQ(came(), "") << "once";

  buyItem(potion, 4, hears("too dear"), isWanted);
  costs(30);
  EXPECT_EQ(came(), "too dear");
  buyItem(potion, 3, hears("none left"), isWanted);
  costs(30, 0, 1);
  EXPECT_EQ(came(), "none left");
  forgetSent();
  buyItem(potion, 3, {}, isWanted);
  costs(30, 2, 1);
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 2);
  buyItem(potion, 1, hears("no answer"), isWanted);
  tick(11);
  EXPECT_EQ(came(), "no answer");
  forgetSent();
  costs(30);
  EXPECT_TRUE(sentNothing()) << "too late to buy";
  buyItem(potion, 1, hears("stopped"), isWanted);
  forgetSent();
  stillWants = false;
  costs(30);
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(came(), "stopped");
}

// Two potions cost 60. Being told 60 allows that, 59 doesn't, and neither does 99 of another
// currency. An empty Cost refuses too, unlike leaving the argument out.
TEST_F(Purse, NothingIsBoughtForMoreThanThePlayerWasTold) {
  const struct {
    Cost told;
    bool buys;
  } cases[] = {{{1000, 60}, true}, {{1000, 59}, false}, {{1001, 99}, false}, {{}, false}};
  for (const auto& [told, buys] : cases) {
    SCOPED_TRACE(told.count);
    buyItem(potion, 2, hears("over"), isWanted, told);
    forgetSent();
    costs(30);
    EXPECT_EQ(!sentNothing(), buys);
    EXPECT_EQ(came(), buys ? "" : "over");
    // The failure ends the purchase, so it can't reach into the next case; came() then drops what
    // it reported.
    if (buys) receive(msg::GS2U_ShopBuyAckNew{.m_errorCode = 7});
    tick(4);
    came();
  }
}

// Discounts count in ten-thousandths for each step: the first potion costs half of 30, the second
// all of it, so two cost 45. After one purchase the next costs 30, without a new answer from the
// shop.
TEST_F(Purse, AFurtherPurchaseCostsWhatItsStepSays) {
  const List<msg::Discount> onlyTheFirst{{1, 5000}, {2, 10000}};
  priceOf(potion);
  const auto tell = [&] {
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             50,
             {{.m_shopDataID = 5,
               .m_item = {.m_itemDataID = potion, .m_oldCount = 1},
               .m_currency1 = {.m_currencyType = bound, .m_price = 30, .m_oldPrice = 30},
               .m_needItem1 = {.m_discountList = onlyTheFirst}}}}}});
  };
  tell();
  EXPECT_EQ(priceOf(potion, 2), (Cost{1000, 45}));
  buyItem(potion, 1, {}, isWanted);
  tell();
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(priceOf(potion), (Cost{1000, 30}));
}

TEST_F(Purse, WhatComesInPacksIsPaidByThePack) {
  constexpr int64_t perDay = 1, ten = 10;
  priceOf(potion);
  costs(33, 0, 0, ten);
  EXPECT_EQ(priceOf(potion, 11), (Cost{1000, 66}));
  EXPECT_EQ(priceOfOne(potion), (Cost{1000, 4}));
  for (const int64_t limit : {3, 2}) {
    forgetSent();
    buyItem(potion, 25, {}, isWanted);
    costs(33, limit, perDay, ten);
    EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, limit) << "whole packs, as far as they go";
    receive(msg::GS2U_ShopBuyAckNew{});
    money(bound, 0), money(bound, 100);
    tick(3);
  }
}

// Five potions come from two stacks of three: all of the first, then two of the second. The
// callback runs once, after the last answer.
TEST_F(Purse, ItUsesStackAfterStack) {
  constexpr int64_t first = 31, second = 32;
  receive(msg::GS2U_item_bag_change{
      .m_bag_type = 1,
      .m_capacity = 200,
      .m_update_item_list = {
          {.m_id = first, .m_cfg_id = potion, .m_amount = 3},
          {.m_id = second, .m_cfg_id = potion, .m_amount = 3}}});
  forgetSent();
  useItem(potion, 5, hearsUse());
  EXPECT_EQ(uses(), str(first, "x3"));
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_UseItem{.m_itemDBID = first, .m_itemDataID = potion});
  EXPECT_EQ(uses(), str(second, "x2"));
  EXPECT_EQ(came(), "");
  receive(msg::GS2U_UseItem{.m_itemDBID = second, .m_itemDataID = potion});
  EXPECT_EQ(came(), "used");
  useItem(potion, 1, hearsUse());
  receive(msg::GS2U_UseItem{.m_errorCode = 4});
  EXPECT_EQ(came(), "not used");
  // No nectar is in the bag, so the failure is reported at once, without a request.
  useItem(nectar, 1, hearsUse());
  EXPECT_EQ(came(), "not used");
}

// The item in the middle isn't owned, but its failure is reported only when its turn comes, after
// the first use is answered. The nectar follows straight away.
TEST_F(Purse, OneUseWaitsForTheOther) {
  const auto first = own(potion), second = own(nectar);
  forgetSent();
  useItem(potion, 1, hearsUse());
  useItem(1100039, 1, hearsUse());
  useItem(nectar, 1, hearsUse());
  EXPECT_EQ(uses(), str(first, "x1"));
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(came(), "");
  receive(msg::GS2U_UseItem{.m_itemDBID = first, .m_itemDataID = potion});
  EXPECT_EQ(came(), "usednot used");
  EXPECT_EQ(uses(), str(second, "x1"));
}

TEST_F(Purse, WhatThePlayerUsesByHandComesFirst) {
  const auto stack = own(potion), box = own(nectar);
  // Sent directly, past the queue of useItem, as when the player uses an item by hand.
  send(msg::U2GS_UseItem{.m_itemDBID = box, .m_itemCount = 1}, each);
  forgetSent();
  useItem(potion, 1, hearsUse());
  tick(3);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_UseItem{.m_itemDBID = box, .m_itemDataID = nectar});
  tick(0.6);
  EXPECT_EQ(uses(), str(stack, "x1"));
  EXPECT_EQ(came(), "");
}

// The first flag allows buying. Without it and without a potion the call fails at once; with it
// one is bought, and drunk when it is in the bag.
TEST_F(Purse, APotionIsDrunkOrBoughtFirst) {
  drinkExpPotion(false, false, isWanted, hears("none"));
  EXPECT_EQ(came(), "none");
  EXPECT_TRUE(sentNothing());
  drinkExpPotion(true, false, isWanted);
  costs(30);
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 1);
  receive(msg::GS2U_ShopBuyAckNew{});
  const auto stack = own(potion);
  tick(0.6);
  EXPECT_EQ(uses(), str(stack, "x1"));
}

// Both items are sold in shop 50, so they share one entry of one request, and asking twice sends
// nothing more.
TEST_F(Purse, WhatItOftenBuysIsPricedOnceAndInOneRequest) {
  table("ItemShortcutShop", "ID ShopId ShopIdTwo\n1103000 50 0\n1280680 50 0");
  askForPrices();
  askForPrices();
  const auto asked = sent<msg::U2GS_GetShopDataInfoReq>();
  ASSERT_EQ(asked.m_data_list.size(), 1);
  EXPECT_EQ(asked.m_data_list[0].m_item_id_list, (List<int64_t>{1103000, 1280680}));
  EXPECT_TRUE(sentNothing());

  receive(msg::GS2U_GetShopDataInfoRet{
      .m_data_list = {{50, 1, {{.m_item = {1103000, 1}, .m_currency1 = {bound, 7, 7}}}}}});
  EXPECT_EQ(priceOf(1103000), (Cost{1000, 7})) << "though the other one isn't sold";
  EXPECT_FALSE(priceOf(1280680));
  receive(msg::GS2U_GetShopDataInfoRet{.m_err_code = 7});
  EXPECT_FALSE(priceOf(nectar));
  EXPECT_EQ(floatTexts(), "") << "the player has asked for nothing";
  buyItem(1280680, 1, {}, isWanted);
  receive(msg::GS2U_GetShopDataInfoRet{});
  EXPECT_EQ(floatTexts(), "The shop has none left.");
}

// Uses asked for while acts is set belong to the assistant. One that is already sent runs to its
// end, but stopJobs() makes the waiting one fail instead of being sent.
TEST_F(Purse, WhatAJobWantedIsntUsedOnceThePlayerHasStoppedIt) {
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = potion, .m_amount = 9}}, {}});
  for (const bool stops : {true, false}) {
    tick(3);  // until the last use is over
    startJobs({});
    assistantActivity().acts = true;
    useItem(potion, 1, hearsUse());
    useItem(potion, 2, hearsUse());
    assistantActivity().acts = false;
    EXPECT_EQ(uses(), "9x1");
    if (stops) stopJobs();
    receive(msg::GS2U_UseItem{});
    EXPECT_EQ(came(), stops ? "usednot used" : "used");
    if (stops) EXPECT_TRUE(sentNothing());
    else EXPECT_EQ(uses(), "9x2");
  }
}

// The bag is never told that stack 8 is used up. The queue has to remember that itself and go on
// with 9, also for a use that begins shortly afterwards.
TEST_F(Purse, AStackThatTheBagStillHoldsIsNotUsedTwice) {
  receive(msg::GS2U_item_bag_change{
      1,
      100,
      0,
      {{.m_id = 8, .m_cfg_id = potion, .m_amount = 1}, {.m_id = 9, .m_cfg_id = potion, .m_amount = 3}}});
  useItem(potion, 2, hearsUse());
  for (const std::string_view used : {"8x1", "9x1"}) {
    EXPECT_EQ(uses(), used);
    receive(msg::GS2U_UseItem{.m_itemDBID = used[0] - '0'});
  }
  tick(0.1);
  useItem(potion, 1, hearsUse());
  EXPECT_EQ(uses(), "9x1") << "the bag is told late";
}

}  // namespace
