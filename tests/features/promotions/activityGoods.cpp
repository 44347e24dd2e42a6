/*
 * Checks the rules for goods and exchanges: how many are left, who sees them, how they are drawn
 * in a cell and how often the player can pay. Most tests call these functions directly with small
 * hand-made data; the last one goes through the panel in which rewards are chosen. Where several
 * limits apply, the lowest one counts, and plenty stands for no limit at all.
 */
#include "features/promotions/activityGoods.h"

#include "features/promotions/ActivityKind.h"
#include "features/promotions/RewardChoicePanel.h"
#include "schema/OrnamentManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "tests/Game.h"

namespace {

using namespace PromotionCenterManager;

constexpr int64_t herb = 20005, egg = 20006, ring = 20008, blade = 20009;

struct Wares : InGame {
  Wares() {
    table(
        "Item",
        "ID Name ItemType DetailedType BagType MaxBuyLimit\n"
        "20005 Herb 1 0 0 20\n20006 Egg 1 0 0 0\n20008 Ring 42 2 22 0\n20009 Blade 10 1 8 0\n");
  }
  static Goods goods(int64_t itemId, const List<Goods::Limit>& limit) {
    return {.m_shop_id = 1, .m_goods_id = 2, .m_item = {itemId, 1, 1}, .m_limit = limit};
  }
  static int64_t left(const Goods& goods, int64_t bought) {
    // Purchases are found by shop and goods together: the 90 shares the shop and the 80 the goods
    // number, and neither may be counted.
    return PromotionCenterManager::countLeft(goods, {.m_dcs_shop = {{1, 3, 90}, {1, 2, bought}, {2, 2, 80}}});
  }
};

TEST_F(Wares, GoodsAreSoldUpToTheirLowestLimit) {
  enum Rule : int64_t { itemsOwn, fixed, unknown };
  EXPECT_EQ(left(goods(herb, {{fixed, 50}, {fixed, 30}}), 4), 26);
  EXPECT_EQ(left(goods(herb, {{fixed, 30}, {fixed, 50}}), 30), 0);
  // The limit from the item's own row isn't lowered by purchases: 20 stay 20 after 3 were bought,
  // while a fixed 5 drops to 2.
  EXPECT_EQ(left(goods(herb, {{itemsOwn, 0}}), 3), 20);
  EXPECT_EQ(left(goods(herb, {{itemsOwn, 0}, {fixed, 5}}), 3), 2);
  EXPECT_EQ(left(goods(egg, {{itemsOwn, 0}}), 3), plenty) << "the item has no limit";
  EXPECT_EQ(left(goods(egg, {{itemsOwn, 0}, {fixed, 5}}), 3), 2);
  EXPECT_EQ(left(goods(herb, {{unknown, 1}}), 3), plenty);
}

TEST_F(Wares, GoodsShowToThoseTheyAreFor) {
  struct Case {
    int64_t type, least;
    bool shows;
  };
  for (const auto& [type, least, shows] :
       {Case{0, 9, true}, {1, 80, true}, {1, 81, false}, {2, 1, false}, {14, 1, false}, {3, 0, false}})
    EXPECT_EQ(isShown({.m_show_type = type, .m_show_param1 = least}), shows) << type << " " << least;
  EXPECT_FALSE(isShown({.m_show_type = 12, .m_show_param1 = 5})) << "the god sleeps";
  EXPECT_TRUE(logged("Error cfgId"));
}

TEST_F(Wares, AreAnItemACurrencyOrEquipment) {
  // The item has the count 0 and is passed over, so the currency shows, as item 1001, ahead of the
  // equipment. Once the count is 2 the item goes before the equipment.
  Goods told{.m_item = {5, 0, 1}, .m_coin = {1, 300}, .m_eq = {{9, 4, 2, 1, 1}}};
  EXPECT_EQ(cellOf(told), (ItemCellData{.m_itemId = 1001, .m_itemNum = 300}));
  told.m_coin = {};
  EXPECT_EQ(cellOf(told).m_itemId, 9);
  EXPECT_EQ(cellOf(told).quality, 4);
  told.m_item.m_count = 2;
  EXPECT_EQ(cellOf(told).m_itemId, 5);
  EXPECT_EQ(cellOf(Goods()), ItemCellData());
}

TEST_F(Wares, ExchangesEndForThePlayerAndForAll) {
  // Exchange 2 was made 3 times by the player and 6 times by all, so {1, 5, 7} leaves the smaller
  // of 5 - 3 and 7 - 6.
  const ActivityKind::Player player{.m_change_list = {{1, 9, 9}, {2, 3, 6}}};
  auto left = [&](const List<int64_t>& limit) {
    return PromotionCenterManager::countLeft(Exchange{.m_changeID = 2, .m_limit = limit}, player);
  };
  EXPECT_EQ(left({1, 5, 0}), 2);
  EXPECT_EQ(left({1, 5, 7}), 1);
  EXPECT_EQ(left({0, 1, 0}), plenty);
  EXPECT_EQ(left({0, 0, 6}), 0);
  // With 1 in front, a player's limit of 0 is a real limit, and the result can fall below zero: 0
  // - 3.
  EXPECT_EQ(left({1, 0, 0}), -3);
  EXPECT_EQ(left({}), plenty);
}

TEST_F(Wares, ExchangesTakeNoStrengthenedPieces) {
  own(herb, 7);
  EXPECT_EQ(exchangeableCount(herb), 7);
  own(blade, 2);
  EXPECT_EQ(exchangeableCount(blade), 2) << "its row names another bag";
  // A cost of 0 is skipped, so the herbs alone decide: 7 / 3 gives 2.
  EXPECT_EQ(affordable({.m_cost_list = {{herb, 3}, {egg, 0}}}), 2);
  EXPECT_EQ(affordable({.m_cost_list = {{herb, 3}, {egg, 1}}}), 0);
  // Costs of the same item have to be added first: 7 herbs pay for 1 + 2 twice, while each cost on
  // its own would allow 3.
  const Exchange twice{.m_cost_list = {{herb, 1}, {herb, 2}}};
  EXPECT_EQ(affordable(twice), 2);
  EXPECT_EQ(costsOf(twice), (List<Cost>{{herb, 3}})) << "as the player reads it";

  constexpr int64_t store = 22, worn = 23;
  receive(msg::GS2U_item_bag_change{store, 50, 0, {{1, ring, 1}, {2, ring, 1}, {3, ring, 1}}, {}});
  // The ring in this second bag isn't counted, which leaves the three in the store.
  receive(msg::GS2U_item_bag_change{worn, 50, 0, {{4, ring, 1}}, {}});
  EXPECT_EQ(exchangeableCount(ring), 3);
  msg::GS2U_OrnamentUpdate news;
  news.m_orn_list.resize(1);
  // Ring 2 now has a level, and from then on it is no longer taken as payment.
  news.m_orn_list[0].m_uid = 2, news.m_orn_list[0].m_level = 1;
  receive(news);
  EXPECT_EQ(exchangeableCount(ring), 2);
}

TEST_F(Wares, ThePlayerChoosesSomeRewards) {
  List<int64_t> chosen;
  RewardChoicePanel.Open(
      {.rewards = {{.m_itemId = herb}, {.m_itemId = egg}, {.m_itemId = ring}},
       .count = 2,
       .choose = [&](const auto& places) { chosen = places; }});
  tick();
  press("PromotionSelectPanel", "Awards/0/Btn_Choose");
  press("PromotionSelectPanel", "Awards/2/Btn_Choose");
  // The second press on the same reward takes the choice back. The result then keeps the order of
  // choosing, place 2 before place 1.
  press("PromotionSelectPanel", "Awards/0/Btn_Choose");
  EXPECT_THROW(press("PromotionSelectPanel", "Btn_Sure"), std::exception) << "one is missing";
  press("PromotionSelectPanel", "Awards/1/Btn_Choose");
  press("PromotionSelectPanel", "Btn_Sure");
  EXPECT_EQ(chosen, (List<int64_t>{2, 1}));
  EXPECT_FALSE(isOpen("PromotionSelectPanel"));
}

}  // namespace
