/*
 * Tests how pieces of equipment are kept in step with two bags, 22 for the store and 23 for what
 * is worn. Bag messages add, change, move and remove pieces, `newsOf` holds what other messages
 * tell about them, and EquipLine works out place, order and score from the tables. `better` then
 * compares the store with what is worn.
 */
#include "shared/growth/Growth/Pieces.h"

#include "schema/OrnamentManager.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

const EquipLine line{OrnamentEquipData, OrnamentAttriData};

struct Line : Game {
  // Counts how often a piece is worked out, and is declared before `pieces`, whose callback adds
  // to it.
  int64_t worked = 0;
  Pieces<msg::LinePiece> pieces{22, 23, [this](auto& piece) {
                                  ++worked;
                                  line.fillIn(piece);
                                }};

  Line() {
    table("Item", "ID DetailedType Order Character\n101 1 1 4\n102 1 2 5\n201 2 1 4\n300 0 0 0\n");
    table("OrnamentEquip", "ID BaseAttribute DecomposeItem\n101 [1,2] []\n102 [1,2] []\n201 [1] []\n");
    table(
        "OrnamentAttri",
        "ID Order Attribute Character StarScore\n1 1 [[7,100],[8,1]] 3 10\n1 2 [[7,200]] 4 20\n2 1 "
        "[[8,50]] 1 5\n");
    SessionManager::beginSession();
  }
  using Items = List<BagItemRecord>;
  void change(int64_t bag, Items updated, List<int64_t> gone = {}) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, updated, gone});
  }
  std::string better() {
    std::string ids;
    for (auto piece : pieces.better(&msg::LinePiece::m_part))
      ids += str(ids.empty() ? "" : " ", piece->m_uid);
    return ids;
  }
};

}  // namespace

TEST_F(Line, APieceIsWorkedOutFromItsItemAndWhatMessagesAdd) {
  pieces.newsOf(5) = msg::OrnamentEntry{};  // the message comes before the piece is in the bag
  pieces.newsOf(5).m_rand_prop = {1, 99};
  EXPECT_FALSE(pieces.find(5));
  change(22, {{5, 101, 1, 1}, {6, 102, 1}, {7, 300, 1}});
  auto piece = pieces.find(5);
  ASSERT_TRUE(piece);
  EXPECT_EQ(str(piece->m_bind, piece->m_part, piece->m_order, piece->m_quality), "1114");
  // At order 1, attributes 1 and 2 score 10 + 5, and the random 1 adds 10.
  EXPECT_EQ(piece->m_score, 25);  // attributes without a row count nothing
  EXPECT_EQ(pieces.find(6)->m_score, 20);
  EXPECT_EQ(pieces.stored().size(), 3);
  PropertyList sum;
  line.add(sum, line.base(101), 1, 2);
  // Both attributes are taken twice at order 1: 2 x 100, and 2 x (1 + 50).
  EXPECT_EQ(sum, (PropertyList{{7, 200}, {8, 102}}));
  EXPECT_EQ(line.props({1, 99}, 2), (List<msg::EquipProp>{{7, 200, 4, 20}}));
}

TEST_F(Line, WhatIsKnownStaysWithThePieceAndGoesWithIt) {
  change(22, {{5, 101, 1}, {6, 201, 1}});
  pieces.newsOf(5).m_level = 3;
  EXPECT_EQ(pieces.find(5)->m_level, 3);
  worked = 0;
  change(22, {{5, 102, 1, 1}});  // the piece has risen by an order, so it is another item
  EXPECT_EQ(str(pieces.find(5)->m_level, "/", pieces.find(5)->m_order), "3/2");
  // Only the changed piece is worked out again, and piece 6 is left alone.
  EXPECT_EQ(worked, 1);
  receive(msg::GS2U_item_bag_transfer{0, 22, {5}, 23});
  EXPECT_TRUE(pieces.isWorn(5));
  EXPECT_EQ(pieces.worn()[0].m_level, 3);
  change(23, {}, {5});
  EXPECT_FALSE(pieces.find(5));
  change(22, {{5, 101, 1}});
  // Removal has dropped the level, so the same id starts afresh.
  EXPECT_EQ(pieces.find(5)->m_level, 0);
}

TEST_F(Line, TheBestInStoreThatBeatsWhatIsWorn) {
  change(23, {{1, 101, 1}});  // worn at place 1, with the score 15
  // Pieces 2 and 3 are for place 1, with the scores 15 and 20. Place 2 is empty, and piece 5 has no place.
  change(22, {{2, 101, 1}, {3, 102, 1}, {4, 201, 1}, {5, 300, 1}});
  // Piece 2 only equals the 15 that is worn, which isn't enough. Piece 4 fills an empty place.
  EXPECT_EQ(better(), "3 4");
  pieces.newsOf(1).m_rand_prop = {1};
  // The worn piece now scores 25, ahead of the 20 of piece 3.
  EXPECT_EQ(better(), "4");
  pieces.newsOf(2).m_beyond_prop = {1, 1};
  // An attribute listed twice counts twice: 15 + 10 + 10 beats 25.
  EXPECT_EQ(better(), "2 4");
}
