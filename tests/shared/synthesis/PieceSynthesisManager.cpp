/*
 * Tests the panel that turns pieces into finished items. The fixture fills the recipe table; the
 * tests put pieces in a bag, use them and press the panel's buttons. The buttons count products,
 * while the cell shows and the request carries pieces. The server's answer comes in through
 * receive and decides whether the panel closes.
 */
#include "shared/synthesis/PieceSynthesisManager.h"
#include "schema/ItemBags.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace PieceSynthesisManager;

namespace {

struct QuickSynthesis : InGame {
  QuickSynthesis() {
    table(
        "Item",
        "ID Name ItemType UseType BagType\n2001 Shard 2 72 20\n2002 Key 2 0 1\n2003 Drop 2 72 1\n"
        "2004 Potion 2 1 1\n2005 Dust 2 72 1\n");
    // Num pieces of ID make one Item, so three of 2001 make a 2002. 2005 has no row.
    table("DEquipKuaiJieHeCheng", "ID Num Item Type\n2001 3 2002 1\n2003 1 2004 2\n");
    text("kuaijiehecheng004", "most");
    text("kuaijiehecheng005", "least");
  }
  void use(int64_t itemId, int64_t bag, int64_t count) {
    int64_t id = own(itemId, count, bag);
    ItemBags::useItem(*ItemBags::findStack(id));
    tick();
  }
  std::string cell() { return read(panel, "Ts_Icon1/UIItem/Count"); }
  const std::string_view panel = "BatchSynthesisItemPanel";
};

}  // namespace

TEST_F(QuickSynthesis, MakeAsManyAsThePlayerWants) {
  EXPECT_EQ(productsOfPieces(2001), 0);
  EXPECT_FALSE(canSynthesize(2005)) << "nothing to make of it";
  EXPECT_EQ(str(synthesisKind(2001), synthesisKind(2003), synthesisKind(2005)), "121");
  use(2001, 20, 10);
  EXPECT_EQ(productsOfPieces(2001), 3);
  EXPECT_EQ(cell(), "10/9");
  // Three products are chosen at first, so one more is refused with the text for the most. Btn_Min
  // goes down to one with the other text, and the next press makes two, which is 6 pieces.
  press(panel, "Btn_Add");
  press(panel, "Btn_Min");
  press(panel, "Btn_Add");
  EXPECT_EQ(floatTexts(), "most|least");
  EXPECT_EQ(cell(), "10/6");
  // The slider yields whole products: 1.7 counts as 1, thus 3 pieces.
  slide(panel, "Sli_Progress", 1.7);
  EXPECT_EQ(cell(), "10/3");
  press(panel, "Btn_Max");
  press(panel, "Btn_Sure");
  auto asked = sent<msg::U2GS_quickSynthetic>();
  EXPECT_EQ(asked.m_itemID, 2001);
  EXPECT_EQ(asked.m_allNum, 9);
  receive(msg::GS2U_quickSynthetic{.m_errorCode = 5, .m_itemID = 2001});
  EXPECT_TRUE(isOpen(panel));
  receive(msg::GS2U_quickSynthetic{.m_itemID = 2001});
  EXPECT_FALSE(isOpen(panel));
  EXPECT_TRUE(sentNothing());
}

TEST_F(QuickSynthesis, IsOverAlsoIfAVoteHidesTheAnswer) {
  use(2001, 20, 10);
  press(panel, "Btn_Sure");
  unseen([this] { receive(msg::GS2U_quickSynthetic{.m_itemID = 2001}); });
  EXPECT_FALSE(isOpen(panel)) << "the same press would make another";
}

TEST_F(QuickSynthesis, MakesRoomInAFullBag) {
  text("kuaijiehecheng006", "full");
  use(2001, 20, 10);
  EXPECT_FALSE(bagIsFullAndSays(2001));
  receive(msg::GS2U_item_bag_change{1, 1, 0, {{1, 2004, 1}}, {}});
  EXPECT_TRUE(bagIsFullAndSays(2001) && bagIsFullAndSays(2005));
  EXPECT_EQ(floatTexts(), "full");
  press(panel, "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_quickSynthetic>().m_allNum, 9);
}

TEST_F(QuickSynthesis, TooFewLeadToMore) {
  use(2001, 20, 2);
  EXPECT_EQ(cell(), "2/3");
  press(panel, "Btn_Sure");
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(QuickSynthesis, WhatTheyMakeMayBeUsedAtOnce) {
  receive(msg::GS2U_quickSynthetic{.m_itemID = 2003});
  // The product arrives after the answer here and before it further down; either order has to end
  // in its use.
  own(2004, 1);
  tick();
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 1);
  // The stacks of 1 and 5 are bound, the 9 isn't. The panel offers 5, neither the sum nor the
  // largest stack.
  receive(msg::GS2U_item_bag_change{1, 200, 0, {{1, 2004, 1, 1}, {2, 2004, 5, 1}, {3, 2004, 9}}, {}});
  receive(msg::GS2U_quickSynthetic{.m_itemID = 2003});
  tick();
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "5");
}
