/*
 * Checks how a list of attributes, with or without skills, becomes one battle value. The fixture
 * writes a table of weights, starts two modules and sets both ratios to whole. The tests then
 * change ratios, the player's own attributes or tables and compare the results. Weighted sums are
 * divided by 100 and rounded down; fixed values are added whole.
 */
#include "shared/attributes/BattleValueManager.h"
#include "core/Module.h"
#include "schema/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "tests/Game.h"

using namespace BattleValueManager;

namespace {

// Each rule under test has a weight of its own; all other attributes weigh nothing.
struct BattleValue : Game {
  BattleValue() {
    std::string rows;
    // Only row 0 goes without a leading comma, so the cell reads [[10],[0],[0],[0],[7] and so on
    // up to row 54.
    for (int64_t row = 0; row <= 54; ++row)
      rows += str(row ? ",[" : "[", weights.contains(row) ? weights.at(row) : 0, "]");
    table("globalSetupText", str("ID\tParam2\nFightValuePara\t[", rows, "]\n"));
    callByPath("Variant.Init");
    callByPath("PlayerInfo.reg");
    ratios(10000, 10000);
  }
  const std::map<int64_t, int64_t> weights{{0, 10}, {4, 7}, {12, 3}, {14, 20}, {28, 5}, {45, 100}};

  // Both ratios are in ten-thousandths, so 5000 is a half. In the tests the first shrinks
  // attribute 1 and the second 55, while 15, 37 and 85 stay as they are.
  void ratios(int64_t first, int64_t second) {
    receive(msg::GS2U_VariantDataSet{1, {{150, first}, {151, second}}, {}});
  }
  void playersBase(int64_t attribute, int64_t value) {
    receive(msg::GS2U_PlayerPropChanged{{{attribute, value, 0}}});
  }
};

TEST_F(BattleValue, EachGroupCountsByItsOwnRule) {
  EXPECT_EQ(battleValue({}), 0);
  EXPECT_EQ(battleValue({{999, 5000}}), 0);
  EXPECT_EQ(battleValue({{1, 1999}}), 199);  // 19990 / 100, rounded down
  EXPECT_EQ(battleValue({{85, 1234}}), 1234);

  ratios(5000, 2500);
  EXPECT_EQ(battleValue({{1, 1000}}), 50);   // half of 10000 / 100
  EXPECT_EQ(battleValue({{55, 4000}}), 30);  // a quarter of 12000 / 100
  EXPECT_EQ(battleValue({{15, 1000}}), 200);
  EXPECT_EQ(battleValue({{37, 1000}}), 50);
  // 50 + 30 + 200 + 50 + 1: each part keeps its own rule when all are given together.
  EXPECT_EQ(battleValue({{1, 1000}, {55, 4000}, {15, 1000}, {37, 1000}, {85, 1}}), 331);
}

TEST_F(BattleValue, PercentsScaleThePlayersOwnAttributes) {
  playersBase(1, 333);
  EXPECT_EQ(battleValue({{1, 1000}, {65, 5000}, {85, 5}}), 121);  // (10 x 166 + 10 x 1000) / 100 + 5
  // Even with both ratios at 0, what a percentage adds still counts: 10 x 166 / 100 is 16.
  ratios(0, 0);
  EXPECT_EQ(battleValue({{65, 5000}}), 16);
  EXPECT_EQ(battleValue({{104, 5000}}), 16);
  playersBase(7, 333);
  EXPECT_EQ(battleValue({{104, 5000}}), 28);  // 10 x 166 + 7 x 166: each is rounded before it is weighed
  // Both raise attribute 7, and the products are summed before the division: 2 x 7 x 166 / 100 is
  // 23, not 11 + 11.
  EXPECT_EQ(battleValue({{69, 5000}, {93, 5000}}), 23);
  EXPECT_EQ(battleValue({{108, 5000}, {147, 5000}}), 0);  // 147 raises a suit's attributes: none is worn
}

TEST_F(BattleValue, AllElementsCountAsEachOfThem) {
  EXPECT_EQ(battleValue({{91, 50}}), 14);            // 4 x 50 x 7 / 100
  EXPECT_EQ(battleValue({{92, 50}, {11, 50}}), 17);  // 5 x 50 x 7 / 100
  // The sum would be -14, but the value doesn't fall below 0.
  EXPECT_EQ(battleValue({{91, -50}}), 0);
}

TEST_F(BattleValue, SkillsCountByTheirLevel) {
  table(
      "SkillBase", "ID Point LvMax LvValue\n1 [100,200,7] 1 []\n2 [100,200,7] 3 [0,0,0,0,0,100]\n3 [] 1 []");
  table("SkillCorr", "ID Point\n1 [9,300,1]");
  table("BuffCorr", "ID Point\n1 [9,400]");
  EXPECT_EQ(battleValue({}, {{1, 5}}), 8);           // 100 / 100 + 7
  EXPECT_EQ(battleValue({}, {{2, 1}}), 9);           // 200 / 100 + 7
  EXPECT_EQ(battleValue({}, {{2, 3}, {3, 1}}), 10);  // (200 + 100 / 2 x 2) / 100 + 7
  // Skill 4711 and the last entry, 2, have no row and add nothing; the others give 300 / 100 + 1
  // and 400 / 100.
  EXPECT_EQ(battleValue({}, {{4711, 1}}, {{1, 1}}, {{1, 1}, {2, 1}}), 8);
  ratios(10000, 5000);
  EXPECT_EQ(battleValue({}, {{2, 3}}), 8);  // the fixed part stays whole
}

TEST_F(BattleValue, PercentsWeighByThePlayersStrength) {
  table(
      "CombatPowerPara",
      "ID CombatPowerKey65 CombatPowerPara65 CombatPowerKey93 CombatPowerPara93\n"
      "0 900 10 90 1\n1 500 20 50 2\n2 200 30 20 3\n3 0 40 0 4");
  playersBase(1, 333);
  playersBase(8, 240);
  // 333 misses the key 500 but reaches 200, whose row holds 30.
  EXPECT_EQ(weightOfPercent(65), 30);
  EXPECT_EQ(weightOfPercent(93), 1);  // 240 over four elements
  EXPECT_EQ(weightOfPercent(115), 10000);
}

TEST_F(BattleValue, WithoutItsWeightsOnlyTheFixedValueCounts) {
  table("globalSetupText", "ID\tParam2\n");
  EXPECT_EQ(battleValue({{1, 1000}, {85, 12}}), 12);
}

}  // namespace
