/*
 * Checks what the player is told after using an item. The fixture defines items of several
 * UseTypes, and texts whose placeholders lay bare the numbers filled in. A reply from the server
 * leads to a floating text, a window of gains, an offer to take the item apart, or nothing. Some
 * replies also need what came before them, such as the use counts or the stack they name.
 */
#include "schema/ItemBagMessage.h"
#include "headless/Equipment.h"
#include "schema/EquipMessage.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "tests/Game.h"

namespace {

struct UsedItems : InGame {
  UsedItems() : InGame(49) {
    table(
        "Item",
        "ID Name ItemType DetailedType UseType UseParam1 UseParam2 UseParam3\n"
        "2001 Herb 2 0 5 10 0 0\n2002 Dice 2 125 1 0 3 2001\n2003 Star 2 0 52 0 0 0\n"
        "2004 Purse 2 0 2 11 0 0\n2005 Tent 2 0 8 0 0 0\n2006 Bag 2 0 35 0 0 0\n2007 Box 2 0 4 0 2001 1\n"
        "1011 Diamonds 0 0 0 0 0 0\n");
    text("AutoExport1518", "{0} {1} {2}");
    text("AutoExport1167", "free");
    text("AutoExport1520", "{0} {2} {3}");
    text("AutoExport1521", "{1} {2}");
    text("AutoExport854", "coins {0}");
    text("OPENTREASUREBOX", "needs ");
  }
  // Several texts come back joined by "|". Texts left over from an earlier message would be among
  // them, so tests take those away first.
  std::string told(const msg::GS2U_UseItem& reply) {
    receive(reply);
    return floatTexts();
  }
};

}  // namespace

TEST_F(UsedItems, TellWhatCameOfThem) {
  // 3 herbs at UseParam1 10 make 30.
  EXPECT_TRUE(told({.m_itemDataID = 2001, .m_useType = 5, .m_use_count = 3}).ends_with(" 3 30"));
  // The 7200 are seconds and are shown as 2 hours.
  EXPECT_EQ(
      told({.m_itemDataID = 2005, .m_useType = 8, .m_getCount = 7200}),
      "Nobody can attack you for <color=#00F000>2</color> h.");
  EXPECT_EQ(told({.m_itemDataID = 2005, .m_useType = 10}), "");
  EXPECT_EQ(told({.m_itemDataID = 2005, .m_useType = 24}), "Activated!");
  EXPECT_EQ(told({.m_itemDataID = 2003, .m_useType = 52, .m_getCount = 70}), "1 70")
      << "asked for before the game was started anew";

  own(2002, 5);
  receive(msg::GS2U_ItemUseInfoSync{{{.m_item_id = 2002, .m_use_count = 1}}});
  own(2001, 9);
  ItemBags::useStack(1'000'002'002, 5);
  ItemBags::useUnasked(1'000'002'001, 9, 0, 1);  // the assistant uses something, too
  receive(msg::GS2U_ItemUseInfoUpdate{{{.m_item_id = 2002, .m_use_count = 6}}});  // comes before the answer
  // The count of 6 already includes the five uses answered here. Less the 3 of UseParam2, three
  // uses are left that cost Herb, the item in UseParam3.
  EXPECT_EQ(told({.m_itemDataID = 2002, .m_useType = 1, .m_use_count = 5}), "free|3 3 Herb");
  told({.m_itemDataID = 2001, .m_useType = 5});

  own(2003);
  ItemBags::useStack(1'000'002'003, 1);
  EXPECT_EQ(told({.m_itemDataID = 2003, .m_useType = 52, .m_getCount = 80}), "1 80");
  receive(msg::PlayerBaseInfo{.m_level = 50});
  ItemBags::useUnasked(1'000'002'003, 1, 0, 1);
  EXPECT_EQ(told({.m_itemDataID = 2003, .m_useType = 52, .m_getCount = 80}), "1 80")
      << "the level was gained before";
}

TEST_F(UsedItems, TellWhatTheyGave) {
  receive(msg::GS2U_UseItem{.m_itemDataID = 2004, .m_useType = 2, .m_getCount = 500});
  tick(1);
  EXPECT_EQ(read("CommonAnim", "0/Cell/UIItem/Count"), "500");
  // Closes the first window, so that the next Count is read from a new one.
  press("CommonAnim", "BG");
  // Coins are told as a text, while the items of the same reply go to the window.
  EXPECT_EQ(
      told(
          {.m_itemDataID = 2006,
           .m_useType = 35,
           .m_addItemList = {{.m_item_id = 2001, .m_count = 4}},
           .m_coinList = {{200}}}),
      "coins 200");
  tick(1);
  EXPECT_EQ(read("CommonAnim", "0/Cell/UIItem/Count"), "4");
}

TEST_F(UsedItems, ABagGrows) {
  own(2001);
  receive(msg::GS2U_ExpandBagResult{.m_type = 1, .m_bagCells = 240});
  EXPECT_EQ(ItemBags::room(1).capacity, 240);
  // m_isSuc works as an error code: left at its default the bag grows, but with 5 it keeps its 240
  // cells.
  receive(msg::GS2U_ExpandBagResult{.m_isSuc = 5, .m_type = 1, .m_bagCells = 300});
  EXPECT_EQ(ItemBags::room(1).capacity, 240);
  EXPECT_TRUE(floatTexts().ends_with(": 5"));
}

TEST_F(UsedItems, TellWhatTheyNeed) {
  int64_t box = own(2007);
  // The reply names only the stack, so the item must be found through the bag before its
  // UseParam2, 2001, can be named. Stack 77 isn't there, and nothing is told.
  EXPECT_EQ(told({.m_errorCode = 144132, .m_itemDBID = box}), "needs Herb|No shop sells the item 2001");
  EXPECT_EQ(told({.m_errorCode = 144132, .m_itemDBID = 77}), "");
}

TEST_F(UsedItems, SomeAreTakenApartInstead) {
  const int64_t tent = own(2005);
  headless::equipment().parts[2005] = {{2001, 4}};
  // This error isn't just reported: it opens a window with the parts that the item would give.
  receive(msg::GS2U_UseItem{.m_errorCode = 144230, .m_itemDBID = tent, .m_itemDataID = 2005});
  const std::string_view screen = "UI/Prefabs/PushItemShow/XItemDeco";
  EXPECT_EQ(read(screen, "Gains/UIItem/Count"), "4");
  press(screen, "Take apart");
  // The request carries the number of the stack, not that of the item.
  EXPECT_EQ(sent<msg::U2GS_ItemDecompose>().m_itemDBID, tent);
  receive(msg::GS2U_ItemDecompose{.m_itemDataID = 2005});
  tick(1);
  EXPECT_TRUE(isOpen("CommonAnim"));
}
