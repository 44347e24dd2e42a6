#include "schema/ItemBagBaseClass.h"
#include "shared/bag/PlayerMainPanel.h"
#include "tests/Game.h"

namespace {

TEST_F(InGame, WhatATreasureHuntGaveGoesToWhereItsScreenLooks) {
  constexpr int64_t hunt = 51, huntsTab = 5;
  table("Item", "ID Name BagType\n5001 Potion 0\n5002 Stone 1\n5003 Rune 5\n5004 Vein 38\n5005 Emblem 9\n");
  for (auto [item, bag] : {std::pair(5001, 1), {5002, 1}, {5003, 5}, {5004, 38}, {5005, 1}}) {
    own(item, 1, hunt);
    PlayerMainPanel.Open(huntsTab);
    tick();
    press("HuntsBagPanel", "Grid/0");
    tick();
    press("ItemTips", "Take out");
    EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>().m_target_bag_type, bag) << item;
    own(item, 0, hunt);
  }
}

}  // namespace
