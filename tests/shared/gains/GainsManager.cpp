/*
 * Sends gains as the server would and reads which panel shows them, in what order, how they are
 * counted and whether they are locked. The type in GS2U_GetSthDialog picks the panel, and the
 * popup is used by the tests that leave it out. Panels run on time, so each check depends on the
 * ticks before it.
 */
#include "shared/gains/GainsManager.h"
#include "headless/Screens.h"
#include "schema/BossChestPanel.h"
#include "schema/EquipMessage.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"

namespace {

struct GotItems : InGame {
  // PanelMaxAmount is how much one cell of the popup may hold; 0 sets no limit. The Sword has 1,
  // so several of them take a cell each.
  GotItems() {
    table(
        "Item",
        "ID Name PanelMaxAmount\n100 Experience 0\n1003 Honour 0\n1001 Coins 0\n1002 Souls 0\n"
        "2001 Sword 1\n2002 Herb 0\n2003 Crown 0\n2004 Ring 0\n");
  }
  std::string popup() {  // what all popups show, one after the other
    std::string all;
    // The time has to pass before the popup is looked for. Closing one may bring up the next, so
    // the loop ends when none has appeared after 3 seconds.
    while (tick(3), isOpen("CommonAnim")) {
      for (int i = 0; i < 10 && sees("CommonAnim", str("itemInfo/", i)); ++i)
        all += str(plain(read("CommonAnim", str("itemInfo/", i, "/Name"))), " ", count(i), "|");
      press("CommonAnim", "BG");
    }
    return all;
  }
  std::string count(int row) { return read("CommonAnim", str("itemInfo/", row, "/Cell/UIItem/Count")); }
  // Cuts between the first closing and the last opening bracket. A text without tags comes back
  // whole: both searches fail, and the sums wrap round to position 0 and unlimited length.
  static std::string plain(std::string text) {  // without its colour
    return text.substr(text.find('>') + 1, text.rfind('<') - text.find('>') - 1);
  }
};

}  // namespace

// Type 1 flies to the bag button, type 3 does the same after a wait, type 2 has a panel of its
// own, and 100 shows floating icons without the popup.
TEST_F(GotItems, GoWhereTheServerWants) {
  msg::GS2U_GetSthDialog got{.m_type = 1, .m_coins = {{.m_type = 3, .m_amount = 50}}, .m_exp = 200};
  receive(got);
  tick();
  EXPECT_EQ(column("CommonGetGoodsPanel", "Ts_Grid", "Count"), "50|200");
  // Moved after the panel has opened, so the flight has to use the button's place at that later
  // time.
  MainMenuManager::bagButton().setPosition({3, 4, 0});
  tick(0.9);
  EXPECT_EQ(
      headless::find(headless::findScreen("CommonGetGoodsPanel"), "Ts_Grid/UIItem").position(),
      Vector3(3, 4, 0));
  tick(0.5);
  EXPECT_EQ(column("CommonGetGoodsPanel", "Ts_Grid", "Count"), "200");
  EXPECT_EQ(headless::handedOut().itemCells, 2) << "a gap stays, or what still waits would move up";
  // Lets the first gains finish, so that the cells counted next belong to type 3.
  tick(3);
  got.m_type = 3;
  receive(got);
  tick(0.5);
  EXPECT_EQ(headless::handedOut().itemCells, 0);
  tick(1);
  EXPECT_EQ(headless::handedOut().itemCells, 2);
  got.m_type = 2;
  receive(got);
  tick();
  EXPECT_EQ(column("HorcruxGetGoodsPanel", "Ts_Grid", "Count"), "50|200");
  got.m_type = 100;
  receive(got);
  tick();
  EXPECT_TRUE(isOpen("UpFloatIconPanel"));
  EXPECT_FALSE(isOpen("CommonAnim"));
}

// Type 9 opens no card. A duplicate of type 3 opens one and runs the expected callback, and type 7
// takes its name from HallowsBaseNew instead of Item.
TEST_F(GotItems, WhatThePlayerHasAlreadyShowsWhatItBecame) {
  int left = 0;
  GainsManager::expectDuplicate({[&] { ++left; }});
  receive(msg::GS2U_DuplicateReward{.m_type = 9, .m_id = 2001});
  EXPECT_FALSE(isOpen("ItemCardPanel"));
  receive(msg::GS2U_DuplicateReward{.m_type = 3, .m_id = 2001, .m_item_list = {{30}}});
  EXPECT_EQ(left, 1);
  EXPECT_TRUE(isOpen("ItemCardPanel"));
  table("HallowsBaseNew", "ID Name\n5 Chalice\n");
  receive(msg::GS2U_DuplicateReward{.m_type = 7, .m_id = 5, .m_item_list = {{20}}});
  EXPECT_EQ(read("ItemCardPanel", "Name") + read("ItemCardPanel", "Count"), "Chalicex20");
}

TEST_F(GotItems, ThePopupShowsTheLatestFirst) {
  receive(msg::GS2U_GetSthDialog{
      .m_items = {{.m_item_id = 2001, .m_count = 3}, {.m_item_id = 2002, .m_count = 5}},
      .m_coins = {{.m_type = 3, .m_amount = 50}},
      .m_exp = 200,
      .m_sps = {{.m_cfg_id = 2003, .m_id = 7}, {.m_cfg_id = 2004, .m_id = 8}}});
  // Experience and coins lead, then the other entries from last to first. Three Swords fill three
  // cells, while five Herbs share one.
  EXPECT_EQ(popup(), "Experience 200|Honour 50|Ring 1|Crown 1|Herb 5|Sword 1|Sword 1|Sword 1|");
  receive(msg::GS2U_GetSthDialog{
      .m_items = {{.m_item_id = 2002, .m_count = 1}},
      .m_eqs = {{.m_equid = 5, .m_cfg_id = 2001}},
      .m_sps = {{.m_cfg_id = 2003, .m_id = 7}}});
  EXPECT_EQ(popup(), "Crown 1|Herb 1|Sword 1|") << "what there is only one of comes first, whatever it is";
  receive(msg::GS2U_GetSthDialog{.m_items = {{.m_item_id = 2001, .m_count = 1'000'000'000}}});
  // The limit of one per cell is given up for a number this large, which is shown in thousands in
  // a single cell.
  EXPECT_EQ(popup(), "Sword 1000000k|") << "a cell for each would fill the memory";
}

TEST_F(GotItems, ExperienceIsNeverBound) {
  receive(msg::GS2U_GetSthDialog{.m_items = {{.m_item_id = 2002, .m_count = 1, .m_bind = 1}}, .m_exp = 200});
  tick(3);
  EXPECT_FALSE(sees("CommonAnim", "itemInfo/0/Cell/UIItem/LockImage"));
  EXPECT_TRUE(sees("CommonAnim", "itemInfo/1/Cell/UIItem/LockImage"));
}

// The entries hold an id and an amount but no word about binding, so the lock has to be worked
// out. The Robe is in the bag and the Herb isn't, and the two rows differ.
TEST_F(GotItems, WhatNobodyTellsOfIsLockedAsItLiesInTheBag) {
  table("Item", "ID Name ItemType BagType\n2002 Herb 2 1\n2005 Robe 12 12\n");
  own(2005);
  receive(msg::GS2U_EquipSynt{.m_addItemList = {{2005, 1}, {2002, 1}}});
  tick(3);
  EXPECT_FALSE(sees("CommonAnim", "itemInfo/0/Cell/UIItem/LockImage"));
  EXPECT_TRUE(sees("CommonAnim", "itemInfo/1/Cell/UIItem/LockImage"));
}

TEST_F(GotItems, APieceIsLockedAsItLiesInTheBagAndTipsLeadNowhere) {
  table("Item", "ID Name ItemType GetWay\n2001 Sword 8 []\n2002 Herb 0 [1]\n");
  own(2001);
  receive(msg::GS2U_GetSthDialog{
      .m_items = {{.m_item_id = 2002, .m_count = 1}},
      .m_eqs = {{.m_equid = 1'000'002'001, .m_cfg_id = 2001, .m_bind = 1}},
  });
  tick(3);
  EXPECT_FALSE(sees("CommonAnim", "itemInfo/1/Cell/UIItem/LockImage"));
  press("CommonAnim", "itemInfo/0/Cell/UIItem/Image1");
  tick();
  EXPECT_TRUE(isOpen("ItemTips"));
  // The Herb has a way to get it in the table, yet the tips opened from the popup leave out the
  // button that leads there.
  EXPECT_FALSE(sees("ItemTips", "Tip/Btn_Get"));
}
