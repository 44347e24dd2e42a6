/*
 * Loads a small shop table and checks that the index groups ids by type and page in table order,
 * and that type 4 is logged as an error but type 0 isn't.
 */
#include "shared/buying/ShopIndex.h"

#include "tests/Game.h"

namespace {

TEST_F(Game, ShopsAreSortedByTypeAndPage) {
  table("ShopShow", "ID Type Paging1\n9 1 2\n3 1 2\n4 1 1\n5 3 1\n6 4 1\n7 0 1\n");
  auto& index = ConfigIndex::shops();
  EXPECT_EQ(index.shopsByType.at(1).at(2), (List<int64_t>{9, 3}));
  EXPECT_EQ(index.shopsByType.at(3).at(1), (List<int64_t>{5}));
  EXPECT_TRUE(index.shopsByType.at(2).empty());
  EXPECT_EQ(index.mostShopsOnPage, 2);
  EXPECT_TRUE(logged("Error:m_ShopShowData is error, please check.:4"));
  EXPECT_FALSE(logged("please check.:0"));
}

}  // namespace
