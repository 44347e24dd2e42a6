/*
 * Checks the shops from opening to purchase. Opening one asks the server for its list, and the
 * screen comes with the answer, so most tests open a shop, play the answer and then read or press
 * the panel. The time told with a list returns in the purchase request. The fixture's goBack
 * writes into heard, which shows whether and how often a player was sent back to where they came
 * from.
 */
#include "features/shops/Shops.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "schema/DungeonManager.h"
#include "schema/PetManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/Shops.h"
#include "shared/cells/Markup.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

namespace {

using namespace ShopManager;
using msg::ShopGoodsRecord;
constexpr char panel[] = "ShopShangDianPanel";
constexpr int64_t arms = 1, curios = 2, guarded = 4, hidden = 9;

ShopGoodsRecord good(int64_t id, int64_t itemId) {
  return {
      .m_shopDataID = id,
      .m_item = {.m_itemDataID = itemId, .m_oldCount = 1},
      .m_currency1 = {.m_currencyType = CurrencyType::diamonds, .m_price = 100, .m_oldPrice = 100}};
}

struct Shops : InGame {
  Shops() {
    table(
        "Item",
        "ID Name ItemType UseParam2\n20001 Ring 0 0\n20002 Horn 0 0\n20003 Shard 4 71\n1011 Diamonds 0 0");
    // An OpenCondition holds entries of group, kind and value. One whole group is enough: shop 4
    // asks for level 99 and a guild, or else just for level 50. The entries of shop 7 are too
    // short, which must neither open it nor disturb the others. ShowOnly 1, as with Gifts, leaves
    // out the goods whose conditions aren't met yet.
    table(
        "ShopShow",
        "ID Type Paging1 RefShow ShowOnly CoinType NameTop OpenCondition\n1 1 1 0 0 4 Arms []\n2 1 1 1 0 0 "
        "Curios "
        "[]\n3 1 2 0 1 0 Gifts []\n4 1 2 0 0 0 Secrets [[1,2,99],[1,3,0],[2,2,50]]\n5 1 3 0 0 0 Later "
        "[[1,2,99]]\n6 1 3 0 0 0 Never [[2,2,98]]\n7 1 3 0 0 0 Damaged [[1],[1,2]]\n9 2 1 0 0 0 Quick []\n"
        "25 1 4 0 0 0 Guild [[1,3,0]]");
    opens({70});
    money(CurrencyType::diamonds, 1000);
    joins(7);
    forgetSent();
  }
  void joins(int64_t guild) { receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = guild}); }
  void goForTheFirst() {  // from the first good's tips to a place where such things are found
    press(panel, "Goods/0/Icon/UIItem/Image1");
    tick();
    press("ItemTips", "Btn_Get");
    tick();
    press("GainWayPanel", "Btn_Go");
    tick();
  }
  Callback<> goBack = [this] { heard += "back "; };
  // The tick gives the screens time to follow the new list. Tests that care which list a purchase
  // refers to pass another time.
  void tell(int64_t shop, List<ShopGoodsRecord> goods, int64_t time = 100) {
    receive(msg::GS2U_ShopDataListAck{.m_shopID = shop, .m_shopInfo = {shop, time, std::move(goods)}});
    tick();
  }
  void open(int64_t shop, List<ShopGoodsRecord> goods) {
    openShop(shop, goBack);
    tell(shop, std::move(goods));
  }
  std::string heard;
};

TEST_F(Shops, OpenToThoseWhoMeetTheirConditions) {
  EXPECT_TRUE(mayEnterShop(guarded)) << "the second group is another way in";
  openShop(5, goBack);
  EXPECT_EQ(floatTexts() + heard, "From level 99 onback ");
  EXPECT_EQ(whyLocked(6), "") << "only the first group says why";
  EXPECT_FALSE(whyLocked(arms));
  // Page 3 is missing because none of its three shops may be entered.
  EXPECT_EQ(pagesShown(), (List<int64_t>{1, 2, 4}));

  heard.clear();
  forgetSent();
  openShopFrom(6, {goBack, goBack});
  EXPECT_EQ(floatTexts() + heard, "This function isn't open yet.") << "the screen that leads there stays";
  openShop(hidden, goBack);
  tell(hidden, {good(1, 20001)});
  EXPECT_EQ(heard, "back ") << "it has no screen";
  openShop(arms, goBack);
  // An error in the place of the list sends the player back, and no screen opens.
  receive(msg::GS2U_ShopDataListAck{.m_errorCode = 3, .m_shopID = arms});
  EXPECT_EQ(heard, "back back ");
  EXPECT_FALSE(isOpen(panel));
  open(arms, {good(1, 20001)});
  back();
  EXPECT_EQ(heard, "back back back ");
}

TEST_F(Shops, WhoeverGoesToAnotherShopForWhatTheyLackComesBackToTheirs) {
  table("Item", "ID Name GetWay\n20001 Ring [7]\n20002 Horn []");
  // The way to the ring is Jump 7, which leads to the shop in Pram1, here Arms.
  table("Jump", "ID OpenAction Pram1\n7 70 1\n");
  open(arms, {good(1, 20002)});
  // Arms comes up twice on this way, first as the start and then as the goal. Quitting must undo
  // only the jump, which leads to Curios, and the next step back leaves the shops and calls goBack
  // once.
  press(panel, "Curios");
  tell(curios, {good(1, 20001)});
  goForTheFirst();
  tell(arms, {good(1, 20002)});
  EXPECT_EQ(read(panel, "Title"), "Arms");
  press(panel, "Btn_Quit");
  tick();
  EXPECT_EQ(read(panel, "Title"), "Curios");
  tell(curios, {good(3, 20002)});
  EXPECT_TRUE(sees(panel, "Horn x1")) << "there are others by now";
  back();
  EXPECT_EQ(heard, "back ");
}

TEST_F(Shops, TheGuildsIsLeftByWhoeverLeavesTheGuild) {
  table("Item", "ID Name GetWay\n20001 Ring [7]\n");
  table("Jump", "ID OpenAction Pram1\n7 70 25\n");
  open(arms, {good(1, 20001)});
  goForTheFirst();
  tell(guildShop, {good(1, 20001)});
  EXPECT_EQ(read(panel, "Title"), "Guild");
  // The purchase dialog is open when the player leaves the guild, and it has to go along with the
  // shop it belongs to.
  press(panel, "Goods/0/Btn_Buy");
  tick();
  joins(0);
  tick(1);
  EXPECT_FALSE(isOpen("buyPreviewPanel"));
  EXPECT_EQ(read(panel, "Title"), "Arms") << "they had come from there";
}

TEST_F(Shops, TellOthersWhetherAGoodIsBoughtOut) {
  ShopGoodsRecord some = good(5, 20001), none = good(6, 20002);
  some.m_limitType = none.m_limitType = perServer;
  some.m_limitNum = none.m_limitNum = 3;
  some.m_buyNum = 2, none.m_buyNum = 3;
  auto ask = [this](int64_t shop, int64_t id) {
    askWhetherSoldOut(shop, id, [this](bool isBought) { heard += isBought ? "none " : "some "; });
  };
  // Good 5 has one left of 3 and good 6 none. Good 7 isn't in the list and counts as sold out,
  // while 8 has no limit.
  for (int64_t id : {5, 6, 7, 8}) {
    ask(arms, id);
    tell(arms, {some, none, good(8, 20003)});
  }
  EXPECT_EQ(heard, "some none none some ");
  forgetSent();
  ask(5, 5);
  EXPECT_EQ(floatTexts(), "From level 99 on");
  EXPECT_TRUE(sentNothing()) << "the player may not enter it";
}

TEST_F(Shops, SellWhatTheyToldLast) {
  open(arms, {good(7, 20001), good(8, 20002)});
  EXPECT_EQ(column(panel, "Goods", "Price/Text"), "100|100");
  // The player turns away and back before the list of Curios has come, so that answer is late and
  // must not turn the page.
  press(panel, "Shops/1");
  press(panel, "Shops/0");
  tell(curios, {good(7, 20002)}, 300);
  EXPECT_EQ(read(panel, "Title"), "Arms") << "that is what the player wants by now";
  press(panel, "Shops/1");
  tell(arms, {good(7, 20001)}, 200);
  tell(curios, {good(7, 20002)}, 300);
  EXPECT_EQ(read(panel, "Title"), "Curios");
  EXPECT_TRUE(sees(panel, "Shops/1/Chosen") && !sees(panel, "Shops/0/Chosen"));

  // A quick purchase elsewhere changes neither the shop nor its time.
  openQuickPurchase(20001);
  press(panel, "Goods/0/Btn_Buy");
  tick();
  press("buyPreviewPanel", "Btn_Add");
  press("buyPreviewPanel", "Btn_Buy");
  const auto request = sent<msg::U2GS_ShopBuyNew>();
  ASSERT_EQ(request.m_buy_list.size(), 1);
  // Shop, time, good and amount: 300 came with the list of Curios, while Arms had 200, and Btn_Add
  // has raised the amount to two.
  EXPECT_EQ(request.m_buy_list[0], (msg::U2GS_ShopBuyNew::Buy_list{curios, 300, 7, 2}));
  forgetSent();
  receive(msg::GS2U_ShopBuyAckNew{.m_ack_list = {{curios}}});
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, curios) << "how many are left is asked anew";
  tick();
  EXPECT_TRUE(isOpen("CommonAnim")) << "what the player got";
}

TEST_F(Shops, TellThePriceThatIsPaidAlsoIfItRisesMeanwhile) {
  auto horn = good(7, 20002);
  // Each purchase has its own rate in ten thousandths: at a price of 100 the first costs 50 and
  // the second 80.
  horn.m_currency1.m_discountList = {{1, 5000}, {2, 8000}};
  open(curios, {horn});
  press(panel, "Goods/0/Btn_Buy");
  tick();
  EXPECT_EQ(read("buyPreviewPanel", "Price/Text"), Markup::inDarkGreen("50"));
  receive(msg::GS2U_ShopInfoExpire{.m_shopID = curios});
  // One has been bought meanwhile, so the open dialog has to move on to the second rate, and the
  // request must carry the new time 300 instead of 100.
  ++horn.m_buyNum;
  tell(curios, {horn}, 300);
  EXPECT_EQ(read("buyPreviewPanel", "Price/Text"), Markup::inDarkGreen("80"));
  forgetSent();
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_shopTime, 300);
}

TEST_F(Shops, AreRefreshedByHandAndByTime) {
  open(curios, {good(7, 20002)});
  press(panel, "Btn_Refresh");
  press(panel, "Btn_Refresh");
  EXPECT_EQ(sent<msg::U2GS_ShopRefresh>().m_shopID, curios);
  receive(msg::GS2U_ShopRefreshAck{.m_shopInfo = {400, {good(9, 20001)}}});
  EXPECT_EQ(column(panel, "Goods", "Price/Text"), "100");
  forgetSent();
  // Arms isn't on show, so its expiry asks for nothing. That of Curios, which the player is
  // looking at, does.
  receive(msg::GS2U_ShopInfoExpire{.m_shopID = arms});
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ShopInfoExpire{.m_shopID = curios});
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, curios);
  tell(curios, {good(9, 20001)});

  press(panel, "Shops/0");  // the player turns to the other shop
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, arms);
  forgetSent();
  // The list of Arms hasn't come yet, but the player has already chosen it, so Curios is no longer
  // the shop to ask for.
  receive(msg::GS2U_ShopInfoExpire{.m_shopID = curios});
  EXPECT_TRUE(sentNothing()) << "nothing leads them back";
  tell(arms, {good(3, 20001)});
  press(panel, "Shops/1");
  tell(curios, {good(9, 20001)});

  press(panel, "Btn_Refresh");
  receive(msg::GS2U_ShopRefreshAck{.m_errorCode = 144008});
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(Shops, SayWhatTheirGoodsAskFor) {
  // Type 19 counts battles, 1 is the level, 2 the VIP level, and 3 takes its number from Param2.
  // Type 77 is unknown: the good stays shut, and its limit reads as if there were no condition.
  // Good 1 is for career 9999 alone, and 7 to 9 have no row.
  table(
      "ShopCondition",
      "ShopID GoodsID Type Param Param2 Career\n1 1 0 0 0 9999\n1 2 19 3 0 0\n1 3 1 99 0 0\n1 4 2 2 0 0\n1 5 "
      "3 0 5 0\n1 6 77 0 0 0");
  for (auto [key, value] :
       {std::pair("ShopDescZY1", "another career"),
        {"ShopDescZY2", "no"},
        {"AutoExport1703", "{0} {1} times"},
        {"JumpWay_Desc139", "battle"},
        {"ShopDescDJ", "from {0}"},
        {"ShopDescVIP", "vip {0}"},
        {"Wing_text32", "go"},
        {"SHOP_BUY", "buy"},
        {"Daily_Signed_Login_Award_Cannot", "not yet"},
        {"SHOP_AlreadyBuy", "gone"},
        {"Shop_LeftForYou", "{0} left"},
        {"SHOP_Unlimited", "many"},
        {"NextTask_Text", "there"},
        {"ShopDescSW", "first {0}"}})
    text(key, value);
  auto last = good(7, 20001), soldOut = good(8, 20001);
  // With this limit type the allowed number stands in m_limitParam, not in m_limitNum as with
  // perServer: 3 less 2 bought leaves 1, and 3 less 3 leaves none.
  last.m_limitType = soldOut.m_limitType = 1;
  last.m_limitParam = soldOut.m_limitParam = 3;
  last.m_buyNum = 2;
  soldOut.m_buyNum = 3;
  // Two of the three battles that good 2 asks for.
  receive(msg::GS2U_LogTimesSync{{{19, 2}, {28, 9}}});
  open(
      arms, {good(1, 20001), good(2, 20001), good(3, 20001), good(4, 20001), good(5, 20001), good(6, 20001),
             last, soldOut, good(9, 20001)});
  EXPECT_EQ(
      column(panel, "Goods", "Limit"),
      "another career|battle 3 times|from 99|vip 2|first 5|many|1 left|0 left|many");
  EXPECT_EQ(column(panel, "Goods", "Btn_Buy"), "no|not yet|not yet|go|there|not yet|buy|gone|buy");
  EXPECT_THROW(press(panel, "Goods/2/Btn_Buy"), std::exception);

  // The third battle meets the condition, and the button turns to buying without a new list.
  receive(msg::GS2U_LogTimesSync{{{19, 3}}});
  EXPECT_TRUE(column(panel, "Goods", "Btn_Buy").starts_with("no|buy|")) << "its text stays";
  EXPECT_TRUE(column(panel, "Goods", "Limit").starts_with("another career|battle 3 times|"));
}

TEST_F(Shops, SeeWhatThePlayerReachesMeanwhile) {
  // Gifts shows only what may be bought. At first that is good 8, as level 50 is reached. The
  // message with 2 adds good 7, and the third battle adds good 9.
  table("ShopCondition", "ShopID GoodsID Type Param\n3 7 6 2\n3 8 1 50\n3 9 19 3");
  open(3, {good(7, 20001), good(8, 20002), good(9, 20003)});
  EXPECT_EQ(column(panel, "Goods", "Price/Text"), "100");
  receive(msg::GS2U_ShopBuyCondition{2});
  EXPECT_EQ(column(panel, "Goods", "Price/Text"), "100|100");
  receive(msg::GS2U_LogTimesSync{{{19, 3}}});
  EXPECT_EQ(column(panel, "Goods", "Price/Text"), "100|100|100");
  open(arms, {});
  receive(msg::GS2U_currency_update{{4, 60}});
  EXPECT_EQ(read(panel, "ComUI_currencyBar_RawImg/Text"), "60") << "the shop's own coin";
}

TEST_F(Shops, WaitForThePlayerWhoMeetsACondition) {
  table("ShopCondition", "ShopID GoodsID Type Param\n1 7 15 1210101\n1 8 15 1210102");
  table("MountBaseNew", "ID Name Open\n1210101 Wolf 1\n1210102 Bear 1");
  open(arms, {good(7, 20001), good(8, 20001)});
  press(panel, "Goods/1/Btn_Buy");
  EXPECT_TRUE(isOpen(panel)) << "mounts aren't open yet";
  EXPECT_NE(floatTexts(), "");
  opens({82});
  press(panel, "Goods/1/Btn_Buy");
  tick();
  EXPECT_FALSE(isOpen(panel));
  // The shop is only set aside, so its way back isn't used up yet. It is called when the player
  // quits for good.
  EXPECT_EQ(heard, "");
  back();
  tell(arms, {good(7, 20001)});
  EXPECT_TRUE(isOpen(panel));
  ScriptCallHost::TryHideUIScene(panel);
  forgetSent();
  ScriptCallHost::TryShowUIScene(panel);
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, arms) << "it may have changed meanwhile";
  press(panel, "Btn_Quit");
  EXPECT_EQ(heard, "back ");
}

TEST_F(Shops, SayHowManyPiecesAPetTakes) {
  constexpr int64_t feather = 20002, shard = 20003, pet = 71;
  table("PetBase", "ID Name Open StarIniti Consume\n71 Fox 1 1 [[20003,8]]\n72 Owl 1 1 [[20002,9]]");
  table("PetStar", "ID Star StarMax NeedItem\n71 1 2 [[20003,10]]\n71 2 2 [[20003,20]]\n72 1 2 []");
  table("PetReincarnation", "ID StarMax\n71 [1,2]");
  table("Item", "ID Name ItemType UseParam2\n20002 Feather 4 72\n20003 Shard 4 71\n1011 Diamonds 0 0");
  own(shard, 3), own(feather, 2);
  const auto count = [&](int64_t item) {
    open(arms, {good(1, item)});
    return sees(panel, "NumText") ? read(panel, "NumText") : "";
  };
  // The player has no fox yet: its pieces count against the 10 in the first PetStar row, not the 8
  // in Consume. The owl's row asks for nothing, so there the 9 in Consume is shown.
  EXPECT_EQ(count(shard), Markup::inDarkRed("(3/10)"));
  EXPECT_EQ(count(feather), Markup::inDarkRed("(2/9)"));
  own(shard, 20);
  // At star 1 the row of star 2 is next, so 20 are needed. Star 2 is the highest, and there the
  // count goes away.
  receive(msg::GS2U_PetUpdate{{{{.m_id = pet, .m_star = 1}}}});
  EXPECT_EQ(count(shard), Markup::inDarkGreen("(20/20)"));
  receive(msg::GS2U_PetUpdate{{{{.m_id = pet, .m_star = 2}}}});
  EXPECT_EQ(count(shard), "");
}

TEST_F(Shops, PointAtWhatThePlayerIsLookingFor) {
  openShop(arms, goBack, 20002);
  tell(arms, {good(7, 20001), good(8, 20002)});
  EXPECT_FALSE(sees(panel, "Goods/0/Image_Arrow"));
  EXPECT_TRUE(sees(panel, "Goods/1/Image_Arrow"));
  // Opened without an item in mind, the same goods show no arrow, so the earlier search is
  // forgotten.
  open(arms, {good(7, 20001), good(8, 20002)});
  EXPECT_FALSE(sees(panel, "Goods/1/Image_Arrow"));
}

TEST_F(Shops, EachBeginsAtTheTopOfItsList) {
  List<ShopGoodsRecord> many;
  // So many that row 0 has no node once the list is scrolled to its end, which is how hasChild
  // tells where the list stands.
  for (int64_t id = 1; id <= 300; ++id) many.push_back(good(id, 20001));
  open(arms, many);
  const Node goods = ScriptCallHost::FindUISceneByName(panel).child("Goods");
  goods.scrollTo(1);
  // A new list of the same shop keeps the place, while another shop starts at the top.
  receive(msg::GS2U_ShopInfoExpire{arms});
  tell(arms, many);
  EXPECT_FALSE(goods.hasChild("0")) << "the player reads on";
  press(panel, "Curios");
  tell(curios, many);
  EXPECT_TRUE(goods.hasChild("0"));
}

TEST_F(Shops, AreRedUntilThePlayerHasLooked) {
  receive(msg::GS2U_ShopBuyNotify{arms, 1});
  EXPECT_TRUE(isRed(arms) && !isRed(curios));
  receive(msg::GS2U_ShopBuyNotify{arms, 0});
  EXPECT_FALSE(isRed(arms));
  receive(msg::GS2U_ShopBuyNotify{giftShop, 1});
  // Looking is enough to put this dot out, without a message from the server. The new VIP level
  // lights it again, and the next look settles that too.
  markLookedAt(giftShop);
  EXPECT_FALSE(isRed(giftShop)) << "once a day";
  receive(msg::GS2U_VipInfoUpdate{{{4, 2}}});
  EXPECT_TRUE(isRed(giftShop)) << "a lent VIP level allows more";
  markLookedAt(giftShop);
  EXPECT_FALSE(isRed(giftShop));
}

}  // namespace
