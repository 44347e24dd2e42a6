/*
 * Plays server messages into the bags and checks which stacks count as new, which events the
 * screens get and what a sale shows. The fixture begins a session, puts one stack of three into
 * bag 1 and gathers bag events in a string. Reading that string empties it, so a test compares
 * just what came since the last reading.
 */
#include "core/eventHub.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace ItemBags;

namespace {

struct BagChanges : Game {
  BagChanges() {
    table("Item", "ID Name DetailedType RedPointFlash\n5001 Potion 0 []\n5002 Spark 0 [127,325]\n");
    for (std::string_view event :
         {"PlayerItemBagPanel_AddItem", "PlayerItemBagPanel_UpdateItem", "PlayerItemBagPanel_RemoveItem",
          "PlayerItemBagPanel_ApplyFly", "StoreBagPanel_AddItem", "StoreBagPanel_ApplyFly"})
      heard_.push_back(eventHub::subscribe(event, [this, event](const Value& stack) {
        // Added and updated stacks come as a whole record, the other events as a bare id, so the
        // payload must be read according to the event's name.
        const bool isThere = event.ends_with("AddItem") || event.ends_with("UpdateItem");
        const int64_t id = isThere ? stack.as<BagItemRecord>().m_id : stack.whole();
        news_ += str(news_.empty() ? "" : " ", event, id);
      }));
    SessionManager::beginSession();
    changes(1, {{1, 5001, 3}});
    news();
  }
  void changes(int64_t bag, List<BagItemRecord> updated, List<int64_t> deleted = {}) {
    receive(msg::GS2U_item_bag_change{bag, 60, 0, updated, deleted});
  }
  std::string news() { return std::exchange(news_, {}); }

  std::string news_;
  // Declared after news_ and so destroyed before it, because the handlers write into that string.
  std::vector<Subscription> heard_;
};

}  // namespace

TEST_F(BagChanges, OnlyWhatThePlayerDidntHaveIsNew) {
  EXPECT_TRUE(isNew(1));
  markAllSeen();
  changes(1, {{1, 5001, 4}});
  EXPECT_FALSE(isNew(1));

  splitStack(1, 4);  // all of it
  splitStack(99, 1);
  EXPECT_TRUE(sentNothing());
  splitStack(1, 3);
  splitStack(1, 3);
  EXPECT_EQ(sent<msg::U2GS_item_bag_split>().m_amount, 3);
  EXPECT_TRUE(sentNothing()) << "it was pressed twice";
  receive(msg::GS2U_item_bag_split{});
  // Three of the four were split off, so stack 1 keeps 1 and the stack of 3 is the expected part.
  // Stack 3 holds 1, matches no split and is new.
  changes(1, {{1, 5001, 1}, {2, 5001, 3}, {3, 5001, 1}});
  EXPECT_FALSE(isNew(2));
  EXPECT_TRUE(isNew(3));

  splitStack(2, 1);
  sent<msg::U2GS_item_bag_split>();
  tick(11);  // no answer comes, so the next stack isn't a part
  changes(1, {{8, 5001, 1}});
  EXPECT_TRUE(isNew(8));

  moveToBag(3, 2);
  EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>().m_bag_type, 1);
  receive(msg::GS2U_item_bag_transfer{0, 1, {1, 3}, 2});
  receive(msg::GS2U_item_bag_transfer{0, 2, {1}, 1});
  EXPECT_FALSE(isNew(1));

  mergeStacks(1);
  // 1 + 3 = 4: the merged stack replaces two known ones, so it isn't new. The answer then ends the
  // merge, and a like stack of 4 counts as new.
  changes(1, {{4, 5001, 4}}, {1, 2});
  EXPECT_FALSE(isNew(4));
  receive(msg::GS2U_item_bag_merge{});
  changes(1, {{5, 5001, 4}});
  EXPECT_TRUE(isNew(5));
  mergeStacks(1);
  tick(11);  // no answer comes, so the next stack is new
  changes(1, {{7, 5001, 4}});
  EXPECT_TRUE(isNew(7));
  changes(50, {{6, 5001, 1}});
  receive(msg::GS2U_item_bag_transfer{0, 50, {6}, 1});  // out of a treasure hunt's warehouse
  EXPECT_TRUE(isNew(6));
  changes(BagType::Ring, {{9, 5001, 1}});
  EXPECT_FALSE(isNew(9));
}

TEST_F(BagChanges, ScreensHearOfThem) {
  tick();
  news();
  changes(1, {{1, 5001, 4}, {2, 5001, 1}});
  EXPECT_EQ(news(), "PlayerItemBagPanel_UpdateItem1 PlayerItemBagPanel_AddItem2");
  // A transfer names the source bag, the ids and the target bag. The source's screen hears
  // ApplyFly, then the target's hears AddItem.
  receive(msg::GS2U_item_bag_transfer{0, 1, {2}, 2});
  receive(msg::GS2U_item_bag_transfer{0, 2, {2}, 1});
  EXPECT_EQ(
      news(),
      "PlayerItemBagPanel_ApplyFly2 StoreBagPanel_AddItem2 "
      "StoreBagPanel_ApplyFly2 PlayerItemBagPanel_AddItem2");
  changes(1, {{3, 5002, 1}}, {1});
  tick();  // both changes in one frame
  EXPECT_EQ(news(), "PlayerItemBagPanel_AddItem3 PlayerItemBagPanel_RemoveItem1");
}

TEST_F(BagChanges, ASaleTellsWhatItGave) {
  for (auto [key, value] :
       {std::pair("ItemSellText001", "{0} and {1}"),
        {"ItemSellText003", "{0} coins"},
        {"ItemSellText004", "{0} bound"}})
    text(key, value);
  table("ErrorMessage", "ID ErrorString\n5 No\n");
  int sales = 0;
  auto sold = eventHub::subscribe("SellItem_Success", [&] { ++sales; });
  receive(msg::GS2U_item_bag_sell{0, {{1, 120}}});
  receive(msg::GS2U_item_bag_sell{0, {{0, 30}}});
  // The text for two currencies puts the amount of currency 1 first, whatever order the server
  // lists them in.
  receive(msg::GS2U_item_bag_sell{0, {{0, 30}, {1, 120}}});
  // An amount of zero is still told when it is the sole entry.
  receive(msg::GS2U_item_bag_sell{0, {{0, 0}}});
  EXPECT_EQ(floatTexts(), "120 coins|30 bound|120 and 30|0 bound");
  EXPECT_EQ(sales, 4);
  receive(msg::GS2U_item_bag_sell{5, {{0, 0}}});
  EXPECT_EQ(floatTexts(), "No");
  EXPECT_EQ(sales, 4);
}
