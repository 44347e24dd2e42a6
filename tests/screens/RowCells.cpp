/*
 * Checks that the bag screen keeps its item cells when news arrives, changes only what differs in
 * them, and hands back those it no longer needs. Bag sets up four items and opens the panel; the
 * tests hold on to nodes found by cellOf and look at them again after the news, which shows
 * whether a cell stayed.
 */
#include "screens/RowCells.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/ItemBags.h"
#include "shared/bag/BagMainPanel.h"
#include "tests/Game.h"

namespace {

// Each record of the server has all screens drawn anew: cells that look the same have to stay.
struct Bag : InGame {
  Bag()
      : InGame(80, [] {
          table(
              "Item",
              "ID Name ItemType DetailedType DetailedType3 Character Order BagType\n221 Ore 2 5 0 3 0 1\n"
              "222 Wood 2 5 0 2 0 1\n223 Straw 2 5 0 1 0 1\n502 Hat 50 6 1004 4 1 1\n501 Helm 50 6 1004 5 2 "
              "1");
        }) {
    for (int64_t item : {221, 222, 223, 502}) own(item, 4);
    BagMainPanel.Open();
    tick(2);
  }

  // Half a second leaves time for the redraw that follows the news; whatever changes on any screen
  // meanwhile is counted.
  int64_t changesOf(const Callback<>& news) {
    const int64_t before = headless::changeCount();
    news();
    tick(0.5);
    return headless::changeCount() - before;
  }
  // Returns an empty node when no cell shows the item, so callers need to ask for one that is
  // visible.
  static Node cellOf(int64_t item) {
    for (Node row : headless::findScreen("PlayerItemBagPanel").child("Grid").children())
      for (Node cell : row.child("Icon").children())
        if (headless::widget(cell.child("Image2")).itemIcon == item) return cell;
    return {};
  }
};

TEST_F(Bag, CellsStayAndShowWhatHasChanged) {
  const Node hat = cellOf(502), ore = cellOf(221);
  EXPECT_EQ(changesOf([this] { money(2, 0); }), 0);

  ore.setPosition({.x = 90});  // as an engine does that lays out a row of cells
  // Going from 4 to 5 may change the count's text and nothing else; a second change would mean
  // that the redraw had also moved the cell back from 90.
  EXPECT_EQ(changesOf([this] { own(221, 5); }), 1);
  EXPECT_EQ(ore.child("Count").text(), "5");
  EXPECT_EQ(ore.position().x, 90);
  // The amount stays 5 and m_bind alone is new, so a cell that compared only amounts would miss
  // the lock.
  const msg::BagItemRecord bound{.m_id = 1'000'000'221, .m_cfg_id = 221, .m_amount = 5, .m_bind = 1};
  receive(msg::GS2U_item_bag_change{.m_bag_type = 1, .m_capacity = 200, .m_update_item_list = {bound}});
  tick(0.5);
  EXPECT_TRUE(ore.child("LockImage").isActive());

  const Node compare = hat.child("Node_Equip/Compare");
  const std::string better = headless::widget(compare).image;
  // The hat's own record stays as it was, but what it is compared with changes, so its cell has to
  // be updated all the same.
  own(501, 1, 32);  // now the player wears it
  tick(0.5);
  EXPECT_NE(headless::widget(compare).image, better);
}

TEST_F(Bag, CellsGoBackAheadOfTheirRow) {
  const Node ore = cellOf(221);
  const int64_t cells = headless::handedOut().itemCells;
  // With the wood gone one cell goes back, while the ore keeps the very node it had.
  own(222, 0);
  tick(0.5);
  EXPECT_EQ(headless::handedOut().itemCells, cells - 1);
  EXPECT_EQ(cellOf(221), ore);
  press("PlayerItemBagPanel", "Grid/0");
  EXPECT_TRUE(isOpen("ItemTips"));

  msg::GS2U_item_bag_change many{.m_bag_type = 1, .m_capacity = 500};
  // Three hundred items fill the grid far beyond the first rows, so that it is scrolled when four
  // of them are deleted. Nothing is expected afterwards; the steps just have to run through.
  for (int64_t id = 1; id <= 300; ++id)
    many.m_update_item_list.push_back({.m_id = id, .m_cfg_id = 222, .m_amount = 1});
  receive(many);
  tick(0.5);
  headless::findScreen("PlayerItemBagPanel").child("Grid").scrollTo(1);
  receive(msg::GS2U_item_bag_change{.m_bag_type = 1, .m_capacity = 500, .m_delete_item_list = {1, 2, 3, 4}});
  tick(0.5);
}

}  // namespace
