/*
 * Checks how a monster's level follows from the fifth and sixth numbers of its attribute row.
 */
#include "shared/dungeons/MonsterInfo.h"

#include "schema/ServerValueManager.h"
#include "tests/Game.h"

TEST_F(InGame, MonstersGrowWithThePlayerOrTheWorld) {
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{16, 64}}});
  // Kind 0 gives the number itself. Kind 1 with 30 gives 60, the highest multiple of 30 within the
  // player's 80, and with 0 gives 0. Kind 2 gives the world's 64. Short rows, unknown kinds and a
  // place past the end give 0.
  const List<List<int64_t>> attributes{{1, 2, 3, 4, 0, 35}, {1, 2, 3, 4, 1, 30}, {1, 2, 3, 4, 1, 0},
                                       {1, 2, 3, 4, 2, 9},  {1, 2, 3},           {1, 2, 3, 4, 7, 9}};
  const int64_t levels[] = {35, 60, 0, 64, 0, 0, 0};  // the player's is 80
  for (int64_t place = 0; place < std::ssize(levels); ++place)
    EXPECT_EQ(MonsterInfo::levelOf(attributes, place), levels[place]) << place;
}
