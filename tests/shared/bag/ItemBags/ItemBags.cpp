/*
 * Checks how the bags follow the server's lists, changes and transfers. The fixture's helpers send
 * these messages; the tests then read back counts, stacks and their order. Two owners registered
 * for bags 11, 12, 20 and 36 write what they are told into a shared log. A stack is known by its
 * number and lies in one bag at a time, whichever message comes first. Time matters as well, since
 * a stack that has run out no longer counts as usable.
 */
#include "shared/bag/ItemBags/ItemBags.h"
#include "core/Module.h"
#include "core/timer.h"
#include "schema/EquipManager.h"
#include "schema/EquipMessage.h"
#include "schema/GameMessageManager.h"
#include "schema/OlderPieces.h"
#include "schema/PlayerInfo.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace ItemBags;

namespace {

// Both owners write here, and they live as long as the program. Each test must therefore start
// with an empty log, which the fixture sees to by calling news().
std::vector<std::string> heard;

// A feature with two bags hears of each of their stacks; another one only hears that a bag has changed.
const OwnsBags wornAndSpare{
    {.bags = {11, 12},
     .put =
         [](int64_t bag, const BagItemRecord& item, BagOwner::Cause cause) {
           // The cause serves as the index, so these words must stand in the order of
           // BagOwner::Cause.
           heard.push_back(str(bag, std::array{" lists ", " gets ", " has another "}[cause], item.m_id));
         },
     .drop =
         [](int64_t bag, const List<int64_t>& ids) {
           for (int64_t id : ids) heard.push_back(str(bag, " loses ", id));
         },
     .move =
         [](const List<int64_t>& ids, int64_t target) {
           for (int64_t id : ids) heard.push_back(str(id, " moves to ", target));
         }}};
// This owner is called once for a bag in each message, however many stacks it holds; dropped says
// whether any were taken away.
const OwnsBags fragments{{.bags = {20, 36}, .after = [](int64_t bag, bool dropped) {
                            heard.push_back(str(bag, " changed", dropped ? ", something is gone" : ""));
                          }}};

// Empties the log as it reads it, so each call tells only what came since the last.
std::string news() {
  std::string all;
  for (const auto& one : std::exchange(heard, {})) all += (all.empty() ? "" : "; ") + one;
  return all;
}

struct Bags : Game {
  Bags() {
    table("Item", "ID Name BagType\n5001 Potion 1\n6001 Shard 20\n7001 Saddle 11\n8001 Ring 2\n");
    SessionManager::beginSession();
    news();
  }
  using Items = List<BagItemRecord>;
  void lists(std::vector<std::pair<int64_t, Items>> bags) {
    msg::GS2U_item_bag_list list;
    for (auto& [bag, items] : bags) list.m_bag_list.push_back({bag, 50, 0, items});
    receive(list);
  }
  void changes(int64_t bag, Items updated, List<int64_t> deleted = {}) {
    receive(msg::GS2U_item_bag_change{bag, 60, 0, updated, deleted});
  }
  void moves(int64_t from, List<int64_t> ids, int64_t to, int64_t error = 0) {
    receive(msg::GS2U_item_bag_transfer{error, from, ids, to});
  }
};

}  // namespace

TEST_F(Bags, CountWhatThePlayerCanUse) {
  receive(msg::GS2U_currency_list{{{11, 300}}});
  int64_t now = static_cast<int64_t>(timer::time());
  // A stack is written as number, item, count, bound or not, and the time it runs out, where 0
  // means never.
  lists(
      {{1,
        {{1, 5001, 3},
         {2, 5001, 4, 1},
         {3, 5001, 50, 0, now - 60},
         {4, 5001, 10, 0, now + 60},
         {5, 8001, 1}}},
       {2, {{6, 5001, 100}, {7, 8001, 1}}},
       {20, {{8, 6001, 9}}},
       {11, {{9, 7001, 1}}}});
  struct {
    int64_t itemId, bag, count;
  } cases[] = {{5001, 0, 17}, {5001, 2, 100}, {8001, 0, 1},   {6001, 0, 9}, {6001, 1, 0}, {7001, 0, 0},
               {7001, 11, 1}, {11, 0, 300},   {1011, 0, 300}, {1019, 0, 0}, {99, 0, 0}};
  // Bag 0 stands for the bag an item is used from: 1 for 5001, 20 for 6001. The 7001 in bag 11
  // counts only if that bag is named. Currency 11 is found under 1011 as well.
  for (auto [itemId, bag, count] : cases) EXPECT_EQ(countOf(itemId, bag), count) << itemId << " in " << bag;
  // 3 + 4 + 50 + 10: here the stack that has run out is counted, too.
  EXPECT_EQ(countInOwnBag(5001), 67);
  EXPECT_EQ(countInOwnBag(7001), 1);
  // 3 + 10, without the bound 4 and the 50 that have run out.
  EXPECT_EQ(countUnbound(5001), 13);
  // 50 cells less 5 stacks; the one that has run out still fills its cell.
  EXPECT_EQ(freeCells(1), 45);
  EXPECT_EQ(usableStacks(5001).size(), 3) << "nobody can use what has run out";
  EXPECT_EQ(stacksInOwnBag(5001).size(), 4);
  EXPECT_TRUE(usableStacks(99).empty());
  EXPECT_EQ(callFeature("ItemBagBaseClass.GetItemCount", {5001, 2}).whole(), 100);

  // The stack of 10 runs out without a message from the server, which leaves 3 + 4.
  tick(61);
  EXPECT_EQ(countOf(5001), 7);
}

TEST_F(Bags, NothingIsLostOrCountedTwice) {
  lists({{1, {{1, 5001, 3}, {2, 5001, 4}, {3, 8001, 1}}}});
  // The number 99 belongs to no stack and is passed over; the other two still move.
  moves(1, {1, 3, 99}, 20);
  EXPECT_EQ(countOf(5001), 4);
  EXPECT_EQ(countOf(5001, 20), 3);
  EXPECT_EQ(bagOf(3), 20);
  changes(59, {{1, 5001, 2}});  // the new bag is told before the old one
  // Stack 1 already lies in bag 59, so this late deletion must not remove it there.
  changes(20, {}, {1});
  EXPECT_EQ(countOf(5001, 20), 0);
  EXPECT_EQ(countOf(5001, 59), 2);
  // Stack 4 is both updated and deleted here. Deletions come last, so it is gone.
  changes(1, {{2, 8001, 7}, {4, 5001, 1}}, {4});  // stack 2 is another item now
  EXPECT_EQ(countOf(5001), 0);
  EXPECT_EQ(countOf(8001), 7);
  EXPECT_EQ(findStack(2)->m_cfg_id, 8001);
  EXPECT_FALSE(findStack(4));

  lists({{1, {{7, 5001, 1}}}});
  EXPECT_EQ(itemsIn(1), (Items{{7, 5001, 1}}));
  EXPECT_FALSE(findStack(2));
}

TEST_F(Bags, OwnersHearWhatBecomesOfTheirs) {
  lists({{11, {{1, 7001, 1}, {2, 7001, 1}}}, {36, {{3, 6001, 1}}}});
  EXPECT_EQ(news(), "11 lists 1; 11 lists 2; 36 changed");
  lists({{11, {{4, 7001, 1}}}});  // the server tells this bag in two lists
  EXPECT_EQ(itemsIn(11).size(), 3);
  moves(11, {1}, 12);
  // Leaving for a bag without an owner is told as a loss and coming back as a gain; only a move
  // between the owner's two bags is told as a move. The refused transfer below is not told at all.
  moves(12, {1}, 1);
  moves(1, {1}, 12);
  moves(12, {1}, 11, 5);
  EXPECT_EQ(news(), "11 lists 4; 1 moves to 12; 12 loses 1; 12 gets 1");
  changes(12, {{6, 7001, 1}, {1, 7001, 2}}, {1});
  // There is no stack 88, and the owner still hears of the bag just once.
  changes(36, {}, {3, 88});
  EXPECT_EQ(news(), "12 gets 6; 12 has another 1; 12 loses 1; 36 changed, something is gone");
  // Unlike the lists before, this one contains bag 1. What it leaves out is dropped, so bag 11
  // loses its stacks, while stack 6 is listed again without being lost first.
  lists({{12, {{6, 7001, 1}}}, {1, {}}});  // all bags are told anew
  EXPECT_EQ(news(), "11 loses 4; 11 loses 2; 12 lists 6");
}

TEST_F(Bags, BoundThingsAreUsedUpFirstThenTheSmallerStack) {
  lists({{1, {{1, 5001, 7}, {2, 5001, 5, 1}, {3, 5001, 3, 1}, {4, 5001, 1}}}});
  std::string order;
  for (const auto& stack : usableStacks(5001)) order += str(stack.m_id);
  // The bound stacks of 3 and 5 come first, then the others of 1 and 7.
  EXPECT_EQ(order, "3241");
  EXPECT_EQ(firstUsableId(5001), 3);
  EXPECT_EQ(firstUsableId(8001), 0);
  // Bound goes before size here as well: the bound 5 wins over the unbound 7. Once the bound
  // stacks are gone, the 7 is the largest.
  EXPECT_EQ(largestStack(5001)->m_id, 2);
  changes(1, {}, {2, 3});
  EXPECT_EQ(largestStack(5001)->m_id, 1);
  EXPECT_FALSE(largestStack(8001));
}

TEST_F(Bags, ABagHasAnotherNumberAfterEachChange) {
  std::set<int64_t> seen{ItemBags::changeCount(1)};
  // The set holds every number seen so far, so a return to an older one would be caught, not just
  // a repeat of the last.
  auto fresh = [&] { return seen.insert(ItemBags::changeCount(1)).second; };
  lists({{1, {{1, 5001, 3}}}});
  EXPECT_TRUE(fresh());
  changes(1, {{1, 5001, 4}});
  EXPECT_TRUE(fresh());
  changes(2, {{2, 5001, 4}});
  EXPECT_FALSE(fresh());
  moves(1, {1}, 2);
  EXPECT_TRUE(fresh());
  // Stack 2 lay in bag 2 and is drawn over into bag 1 by this change.
  changes(1, {{2, 5001, 4}});
  EXPECT_TRUE(fresh());
}

TEST_F(Bags, TellWhatIsOfOneKindInTheOrderOfTheBag) {
  table(
      "Item",
      "ID ItemType DetailedType UseParam1 Character BagRank Operate\n"
      "101 8 1 0 1 5 0\n102 8 2 0 1 0 2\n103 28 1 0 1 9 1\n104 2 39 0 3 1 0\n105 2 39 0 2 1 0\n"
      "1104000 2 1 77 4 1 0\n1100037 2 1 78 2 1 0\n");
  table("BuffBase", "ID Desc_Para\n77 [150]\n78 []\n79 [9]\n");
  lists(
      {{1,
        {{1, 101, 1},
         {2, 103, 1},
         {3, 102, 1},
         {4, 101, 1},
         {5, 104, 1},
         {6, 105, 1},
         {7, 1104000, 1},
         {8, 1100037, 1}}}});
  auto ids = [](const Items& items) {
    std::string all;
    for (const auto& item : items) all += str(item.m_id);
    return all;
  };
  // Operate 2 comes before 1 and 0, although stack 3 has the lowest BagRank. Stacks 1 and 4 hold
  // the same item and follow their numbers.
  EXPECT_EQ(ids(equipmentInBag()), "3214");
  EXPECT_EQ(ids(itemsOfDetailedType(1, 2)), "3");
  EXPECT_EQ(itemsOfDetailedType(1).size(), 8);
  // The lower Character comes first, here and for the potions, although its stack has the higher
  // number.
  EXPECT_EQ(ids(offlineTimeCards()), "65");
  EXPECT_EQ(ids(experiencePotions()), "87");
  EXPECT_EQ(experienceOfBuff(77), 150);
  // 78 has an empty list and 80 no row. 79 has a number, but no item here names it in UseParam1.
  for (int64_t other : {78, 79, 80}) EXPECT_FALSE(experienceOfBuff(other));
}

TEST_F(Bags, TellWhatIsOfOneUseAndWhatCanBeSold) {
  table(
      "Item",
      "ID ItemType DetailedType UseType UseParam1 UseParam2 UseParam3 BagRank PriceType\n"
      "201 2 1 7 0 0 0 1 []\n202 2 1 0 0 0 0 1 [[1,5]]\n203 2 1 9 0 0 0 5 [[1,5]]\n204 8 1 7 0 0 0 1 []\n"
      "1201 12 1 0 1004 1 31 1 []\n1202 12 2 0 1004 1 31 1 []\n1203 12 1 0 1004 1 32 1 []\n"
      "1204 12 1 0 1005 1 33 1 []");
  table("globalSetupText", "ID Param2\nBagOder [[7,3,9]]");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004});
  lists({{1, {{1, 201, 1}, {2, 202, 1}, {3, 203, 1}, {4, 204, 1}, {5, 202, 1, 1}}}});
  auto ids = [](const Items& items) {
    std::string all;
    for (const auto& item : items) all += str(item.m_id);
    return all;
  };
  EXPECT_EQ(ids(itemsOfType(1, 8)), "4");
  EXPECT_EQ(ids(itemsOfUse(1, 7)), "14");
  EXPECT_EQ(ids(itemsOfUse(1, 0)), "25");
  EXPECT_EQ(ids(itemsOfUse(1)), "12345");
  // Stack 4 has a use but is of ItemType 8, and stacks 2 and 5 have UseType 0, so none of them is
  // listed.
  EXPECT_EQ(ids(usableItems()), "31");
  // Stack 1 has no PriceType; stack 5 has one but is bound.
  EXPECT_EQ(ids(tradableItems()), "23");
  // The weight is the place counted from the end of [7,3,9], so the first of three gets 3, and a
  // use that isn't listed gets 0.
  for (auto [useType, weight] : {std::pair(7, 3), {3, 2}, {9, 1}, {5, 0}})
    EXPECT_EQ(sortWeight(useType), weight);
  EXPECT_EQ(fashionsOfSuits(), (std::map<int64_t, int64_t>{{31, 1}, {32, 1}}));
  receive(msg::GS2U_EquipmentList{
      .m_fashionList = {
          {.m_equipmentID = 1, .m_cfgID = 1201},
          {.m_equipmentID = 2, .m_cfgID = 1202},
          {.m_equipmentID = 3, .m_cfgID = 1204}}});
  // Owning 1201 and 1202 brings suit 31 to 2, while 32 keeps its 1. Suit 33 is for 1005, not the
  // player's career 1004, and stays out although 1204 is owned.
  EXPECT_EQ(fashionsOfSuits(), (std::map<int64_t, int64_t>{{31, 2}, {32, 1}}));
}

TEST_F(Bags, ForTheChatTheBestPieceStandsFirst) {
  table("Item", "ID ItemType\n5001 2\n8001 8");
  lists({{1, {{1, 8001, 1}, {2, 8001, 1}, {3, 8001, 1}}}});
  receive(msg::GS2U_EqUpdate{
      {{.m_equid = 1, .m_cfg_id = 8001, .m_character = 3},
       {.m_equid = 2, .m_cfg_id = 8001, .m_character = 5},
       {.m_equid = 3, .m_cfg_id = 8001, .m_character = 3, .m_star = 1}}});
  std::vector<BagItemRecord> pieces{{4, 5001}, {1, 8001}, {2, 8001}, {5, 5001}, {3, 8001}};
  std::ranges::sort(pieces, isBetterPiece);
  std::string order;
  for (const auto& piece : pieces) order += str(piece.m_id);
  // Character 5 leads, then the star decides between the two of Character 3. The potions come
  // after all equipment, the higher stack number first.
  EXPECT_EQ(order, "23154");
}

TEST_F(Bags, TheMarketsListGoesToTheMarketAlone) {
  lists({{1, {{1, 5001, 3, 1}}}, {2, {}}});
  int64_t offered = 0;
  askForBagItems({1, 20}, [&](const msg::GS2U_item_bag_list& list) { offered += list.m_bag_list.size(); });
  EXPECT_EQ(sent<msg::U2GS_RequesBagItemList>().m_bag_ids, (List<int64_t>{1, 20}));
  lists({{1, {{2, 5001, 1}}}, {2, {}}});  // not the answer: bag 2 wasn't asked for
  EXPECT_EQ(countOf(5001), 1);
  // Only bags that were asked for are in this list, so it goes to the callback and bag 1 keeps its
  // stack. The callback is used up by it: the same list sent again empties the bag.
  lists({{1, {}}});
  EXPECT_EQ(offered, 1);
  EXPECT_EQ(countOf(5001), 1);
  lists({{1, {}}});
  EXPECT_EQ(offered, 1);
  EXPECT_EQ(countOf(5001), 0);

  askForBagItems({1}, [&](const msg::GS2U_item_bag_list&) { ++offered; });
  // An error ends the wait for the answer, so the next list fills the bags as usual and the
  // callback isn't called.
  receive(msg::GS2U_GenErrorNotify{77});
  lists({{1, {{2, 5001, 1}}}});
  EXPECT_EQ(offered, 1);
  EXPECT_EQ(countOf(5001), 1);
}
