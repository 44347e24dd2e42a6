/*
 * Turns reply records into one flat list of cells and checks its order and the fields carried
 * over.
 */
#include "shared/gains/Gains.h"

#include <gtest/gtest.h>

#include "schema/Gains.h"
#include "schema/GainsManager.h"

using namespace layer;

namespace {

struct Coin {
  int64_t m_type, m_amount;
};
struct Piece {
  int64_t m_equid, m_cfg_id, m_character, m_star, m_bind;
};

TEST(GainsOf, ARecordAreListedAsCells) {
  // A type made up inside the test is enough, because gains goes by the names of the members and
  // not by a known message type.
  struct {
    int64_t m_exp = 500;
    List<Coin> m_coinList = {{1, 30}, {1011, 2}};
    List<msg::GainedItem> m_itemList = {{.m_itemID = 7, .m_count = 3, .m_bindState = 1, .m_multiple = 2}};
    List<Piece> m_eqs = {{99, 8, 4, 2, 0}};
  } reply;
  Gains all = gains(reply);
  std::string read;
  for (const auto& cell : all)
    read += std::to_string(cell.m_itemId) + "x" + std::to_string(cell.m_itemNum) + " ";
  // Experience comes first as item 100. Coin type 1 becomes item 1001, while 1011 is taken as an
  // item id already. A piece has no count of its own and gets 0.
  EXPECT_EQ(read, "100x500 1001x30 1011x2 7x3 8x0 ");
  EXPECT_EQ(all[3].m_bind, 1);
  EXPECT_EQ(all[3].m_multiple, 2);
  EXPECT_EQ(all[4].m_id, 99);
  // The quality of a piece is taken from m_character.
  EXPECT_EQ(all[4].quality, 4);
  EXPECT_EQ(gains(msg::GS2U_GetSthDialog{.m_items = {{.m_id = 77, .m_item_id = 7}}})[0].m_id, 77);
}

}  // namespace
