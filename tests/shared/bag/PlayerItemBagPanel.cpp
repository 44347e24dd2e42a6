/*
 * Checks where items taken out of a treasure hunt's warehouse go, and how the split window keeps
 * to its limits. Both tests drive the real windows and compare the request that is sent.
 */
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "tests/Game.h"

namespace {

TEST_F(InGame, WhatATreasureHuntGaveGoesToWhereItsScreenLooks) {
  constexpr int64_t hunt = 51, huntsTab = 5;
  table(
      "Item",
      "ID Name ItemType BagType\n5001 Potion 2 0\n5002 Stone 2 1\n5003 Rune 20 5\n5004 Vein 54 38\n"
      "5005 Emblem 2 9\n5006 Blade 10 8\n5007 Cloak 12 12\n5008 Gem 22 13\n5009 Clasp 25 13\n"
      "5010 Card 27 17\n");
  const int64_t potion = own(5001, 1, hunt);
  BagMainPanel.Open(huntsTab);
  tick();
  press("HuntsBagPanel", "Grid/0");
  tick();
  press("ItemTips", "Take out");
  EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>(), (msg::U2GS_item_bag_transfer{hunt, {potion}, 1}));

  // BagType alone doesn't decide the target: 5008 and 5009 both have 13, yet the one with ItemType
  // 22 goes to bag 1 and the one with 25 to bag 13.
  constexpr std::pair<int64_t, int64_t> others[] = {{5002, 1}, {5003, 5}, {5004, 38}, {5005, 1}, {5006, 1},
                                                    {5007, 1}, {5008, 1}, {5009, 13}, {5010, 17}};
  for (auto [item, bag] : others) {
    ItemBags::takeOut(own(item, 1, hunt));
    EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>().m_target_bag_type, bag) << item;
  }
}

TEST_F(InGame, AStackIsSplitWithinLimits) {
  const int64_t stack = own(5001, 9);
  int64_t parted = 0;
  SplitItemPanel.Open({stack, [&](int64_t count) { parted = count; }, 3, 5});
  const auto bounds = [this] {
    return read("SplitItemPanel", "Pad/Min") + "-" + read("SplitItemPanel", "Pad/Max");
  };
  EXPECT_EQ(bounds(), "3-5");
  press("SplitItemPanel", "MaxBtn");
  // The stack shrinks to 5 and one piece must stay behind, so the upper limit and the chosen count
  // drop to 4.
  receive(msg::GS2U_item_bag_change{1, 50, 0, {{stack, 5001, 5}}, {}});
  EXPECT_EQ(bounds(), "3-4");
  press("SplitItemPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_item_bag_split>().m_amount, 4);
  SplitItemPanel.Open({stack, [&](int64_t) { ADD_FAILURE() << "the first one isn't over yet"; }});
  press("SplitItemPanel", "Btn_Sure");
  EXPECT_TRUE(sentNothing());
  // The callback waits for the server's answer; sending the request isn't enough.
  EXPECT_EQ(parted, 0);
  receive(msg::GS2U_item_bag_split{});
  EXPECT_EQ(parted, 4);
}

}  // namespace
