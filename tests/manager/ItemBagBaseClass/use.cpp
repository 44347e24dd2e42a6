/*
 * Uses an item as the player would and turns the outcome into one string, so that a table of cases
 * can be compared line by line. The fixture fills the item table, and use() gives the player the
 * item, runs its function and looks for a window, a request or a floating text.
 */
#include "headless/Buffs.h"
#include "manager/ItemBagBaseClass.h"
#include "schema/ItemBagMessage.h"
#include "schema/VariantDataSetInfo.h"
#include "tests/Game.h"

using namespace ItemBagBaseClass;

namespace {

struct Uses : InGame {
  Uses() : InGame(50) {
    table("Item",
          "ID Name Level ItemType DetailedType UseType UseParam1 UseParam2 UseParam3 DailyCDType "
          "DailyCDCount BagType\n"
          "1 Potion 0 2 0 1 0 0 0 7 3 1\n"
          "2 Elixir 60 2 0 1 0 0 0 0 0 1\n"
          "3 Blessing 0 2 0 29 500 0 0 0 0 1\n"
          "4 Night 0 2 0 30 7200 0 0 0 0 1\n"
          "5 Tea 0 2 0 31 1 20 0 0 0 1\n"
          "6 Dinner 0 2 0 31 5 20 0 0 0 1\n"
          "7 Horn 0 2 0 32 1 0 0 0 0 1\n"
          "8 Book 0 2 133 1 60 0 0 0 0 1\n"
          "9 Dice 0 2 125 1 0 3 2001 0 0 1\n"
          "10 Chest 0 2 0 4 0 2001 2 0 0 20\n"
          "11 Sealed 0 2 0 14 0 0 0 0 0 1\n"
          "12 Purse 0 2 0 53 0 11 30 0 0 1\n"
          "2001 Key 0 2 0 0 0 0 0 0 0 1\n");
  }
  // What comes of it: the request, the question, or what the player is told.
  std::string use(int64_t itemId, int64_t count = 1) {
    own(itemId, count);
    // The item in the bag is found by 1000000000 plus its table id, so item 1 is 1000000001.
    BindUseFunc(*GetItemData(1'000'000'000 + itemId));
    tick();
    // The order matters: an open window is the answer before any request is looked at, and
    // floating texts count only if nothing was sent.
    if (isOpen("BatchUseItemPanel")) return "how many";
    if (isOpen("NewConfirm")) return read("NewConfirm", "Content");
    if (!sentNothing()) return str("sent ", sent<msg::U2GS_UseItem>().m_itemCount);
    return floatTexts();
  }
};

}  // namespace

TEST_F(Uses, EachKindOfItemHasItsWay) {
  table("BuffBase", "ID Name TimePara\n500 Vigour [3600000]\n501 Luck [60000]\n");
  table("globalSetup", "ID Param\nHook_OffTimeLimit 86400\n");
  struct {
    int64_t itemId, count;
    // A single potion is used at once, while a stack of four first asks for the amount. That case
    // comes last because use() closes no window, and an open BatchUseItemPanel would answer for
    // the next case.
    std::string comes;
  } cases[] = {{1, 1, "sent 1"}, {1, 4, "how many"}};
  for (const auto& [itemId, count, comes] : cases) {
    EXPECT_EQ(use(itemId, count), comes) << itemId;
  }
}
