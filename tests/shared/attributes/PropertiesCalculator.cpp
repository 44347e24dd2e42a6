/*
 * Checks the arithmetic behind equipment, artifacts and gems against small tables. These depend on
 * each other: an item leads to a row of growth and to an aptitude, and a level leads through
 * teams_base to a row of EquipLevel. Growth is multiplied by aptitude and by the level plus
 * LevelCorr, so changing one cell can shift the numbers of several tests.
 */
#include "shared/attributes/PropertiesCalculator.h"
#include "headless/Equipment.h"
#include "tests/Game.h"

namespace {

// Item 78 is a weapon, 79 a fourth kind of equipment, 80 an artifact, 81 a gem.
struct Calculator : Game {
  Calculator() {
    table(
        "Item",
        "ID Character DetailedType UseParam1 UseParam2\n78 3 1 0 3\n79 2 4 0 1\n80 4 1 50 0\n81 1 5 50 2");
    table(
        "AttributeGrowth", "ID Hp Attack Fire Cold LevelCorr\n3 10 2 0 0 4\n50 0 0 1.5 3 2\n51 0 0 0.5 0 9");
    table(
        "EquipAmbit",
        "ID Ambit Aptitude Hp Attack Crit Block\n78 0 2 100 10 500 0\n78 1 3 150 30 725 0\n79 0 1 0 0 0 400");
    table("EquipLevel", "ID Level Hp\n78 0 7\n78 2 70");
    table("EquipBreak", "ID Level Aptitude\n78 0 0\n78 1 0.5");
    table("teams_base", "ID EquipAddLevel EquipExp EquipPoteLevel\n1 0 40 0\n20 2 table 16\n30 9 50 0");
    table("Potential", "ID LimitParam\n2 5000");
    table("ArtifactConf", "ID Character Aptitude ALevel\n80 2 10 1");
    table("ArtifactPrefix", "Prefix Type Level Crit Fire\n1 1 3 350 12");
    text("attribute_criticalChance_show", "Critical strikes");
  }
  // Level 20 has EquipAddLevel 2 and thereby the Hp 70 of EquipLevel; break 1 adds 0.5 to the
  // aptitude where strengthening is worked out. The quality is left unset, which selects Ambit 0.
  const EquipmentRecord weapon{.m_cfgID = 78, .m_level = 20, .m_break = 1, .m_exp = 10};
};
using namespace PropertiesCalculator;

TEST_F(Calculator, EquipmentGrowsWithItsLevelAndGrade) {
  EXPECT_EQ(ofNewPiece(78, GrowthAttribute::Hp), 107);              // 10 x 2 x (1 + 4) + 7
  EXPECT_EQ(equipmentAttribute(weapon, GrowthAttribute::Hp), 550);  // 10 x 2 x (20 + 4) + 70
  // 2 x 2 x (20 + 4); EquipLevel has no Attack column and so adds nothing.
  EXPECT_EQ(valuesOf(weapon).at(GrowthAttribute::Attack), 96);
  // Level 30 leads to EquipAddLevel 9, for which EquipLevel has no row. The whole value is then 0,
  // not just that share of it.
  EXPECT_EQ(equipmentAttribute({.m_cfgID = 78, .m_level = 30}, GrowthAttribute::Hp), 0);
  EXPECT_TRUE(logged("没有发现配置档EquipLevel 数据：78_0"));

  EXPECT_EQ(ofStrengthening(weapon), (EquipProps{475, 95, 0}));  // 10 x (2 + 0.5) x 19
  EXPECT_EQ(ofFurtherStrengthening(weapon, 2), (EquipProps{50, 10, 0}));
  EXPECT_EQ(ofRefining(weapon), (EquipProps{100, 10, 0}));
  // The step from Ambit 0 to 1: 150 - 100 and 30 - 10. From Ambit 1 there is no further row, hence
  // no result.
  EXPECT_EQ(ofNextRefining(weapon), (EquipProps{50, 20, 0}));
  EXPECT_FALSE(ofNextRefining({.m_cfgID = 78, .m_quality = 1}));
  headless::equipment().baseValues = {{2, 100}, {14, 10}};
  EXPECT_EQ(
      equipmentBaseValues(78, 1, 0, 0, 0, {.Hp = 5, .Defence = 1}),
      (PropertiesCalculatorHost::BaseValues{{2, 105}, {14, 10}, {15, 1}}));
}

TEST_F(Calculator, GradesGivePercentages) {
  // Crit 500 stands for 5%, less the 1.5 passed in.
  auto value = refiningValue(78, 0, 1.5);
  EXPECT_EQ(value->text, "3.50%");
  EXPECT_EQ(value->name, "Critical strikes");
  EXPECT_FALSE(refiningValue(80000, 0));
  EXPECT_EQ(nextRefining(78, 0)->gain, "2.25%");
  EXPECT_EQ(nextRefining(78, 1)->next, 0);  // the highest
  // Without a next row the next value is 0, so the gain is 0 - 7.25.
  EXPECT_EQ(nextRefining(78, 1)->gain, "-7.25%");
  EXPECT_EQ(nextRefining(79, 0)->now.value, 4);
}

TEST_F(Calculator, OnlyGoodEquipmentHasPotential) {
  // (16 + 4) x 10 x 2 x 0.5 x 2
  EXPECT_EQ(
      mostPotential(weapon),
      (Values{{GrowthAttribute::Hp, 400}, {GrowthAttribute::Attack, 80}, {GrowthAttribute::Defence, 0}}));
  EXPECT_EQ(mostPotential({.m_cfgID = 79, .m_level = 20}).at(GrowthAttribute::Hp), 0);
  // EquipAmbit has no row for quality 9, which gives an empty map; item 79 above still has its Hp,
  // as 0.
  EXPECT_TRUE(mostPotential({.m_cfgID = 78, .m_level = 20, .m_quality = 9}).empty());
}

TEST_F(Calculator, AsMaterialAPieceIsWorthItsExperience) {
  EXPECT_EQ(expAsFood({.m_cfgID = 78, .m_level = 1, .m_exp = 5}), 125);  // 40 x 3 + 5
  EXPECT_EQ(expAsFood(weapon), 910);  // the table has no number: 300 x 3 + 10
  EXPECT_THROW(expAsFood(4711), std::runtime_error);
}

TEST_F(Calculator, ArtifactsAddTheirPrefix) {
  ArtifactRecord artifact{.m_cfgID = 80, .m_level = 28, .m_character = 2, .m_randNum = 51, .m_prefixNum = 1};
  // Rows 50 and 51 both lend their Fire, but only row 50's LevelCorr of 2 is used, not the 9 of
  // row 51.
  EXPECT_EQ(ofArtifact(artifact, GrowthAttribute::Fire), 612);  // (1.5 + 0.5) x 10 x (28 + 2) + 12
  EXPECT_EQ(prefixText(artifact), "3.50%");
  artifact.m_level = 30;  // the table has no prefix for level 30
  EXPECT_EQ(ofArtifact(artifact, GrowthAttribute::Fire), 0);
  EXPECT_EQ(prefixText(artifact), "0");
  EXPECT_EQ(ofGem(5, 81, 3), 30);  // 3 x 2 x (2 + 3)
  EXPECT_EQ(ofGem(10, 81, 3), 0);
}

TEST_F(Calculator, GemsAreNamedByTheirType) {
  text("GemTypeName4", "Sapphire");
  text("Text2", "Attack");
  // Gem types count from 1 and their texts from 0, so type 5 reads GemTypeName4. 0 and 10 are
  // outside the range and have an empty name.
  EXPECT_EQ(GemTypes::gemName(5), "Sapphire");
  EXPECT_EQ(GemTypes::attributeText(1), "Attack");
  EXPECT_EQ(GemTypes::gemName(0) + GemTypes::gemName(10), "");
}

}  // namespace
