/*
 * Checks the Prefabs helpers under their newer names: loading a prefab once, colouring names,
 * counting the pieces a hero or mount needs, and filling cells. The text test runs one table of
 * calls against rows written beforehand, while the cell tests build cells under a scene and read
 * their child nodes. Several nodes are filled more than once, so a helper also has to undo what an
 * earlier call left on the node.
 */
#include "core/callFeature.h"
#include "host/Screens.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "tests/Game.h"

namespace {

using CommonBuilders = Game;

// The child is asked for as Lamp although the prefab's own name is Lantern. The second call has to
// find the first copy and return the same node, leaving a single child under the parent.
TEST_F(CommonBuilders, APrefabIsThereOnceWhateverTheHostCallsItsCopies) {
  const Node parent = ScriptCallHost::TryOpenUIScene("Shed", 100);
  const Node lamp = Prefabs::loadOnce(parent, "Lamp", "UI/Prefabs/Lights/Lantern");
  EXPECT_EQ(Prefabs::loadOnce(parent, "Lamp", "UI/Prefabs/Lights/Lantern"), lamp);
  EXPECT_EQ(parent.children().size(), 1u);
}

TEST_F(CommonBuilders, TextsFollowQualityCostAndAttribute) {
  table("globalSetupText", "ID Param2\nAttributeShowWay [[1,0],[],[2,1],[3,2]]");
  // Hero 9 has quality 3 with +2 in the first row. The second row, with quality 6, gives an empty
  // quality name, and so does the third, which doesn't exist.
  table("HeroCharacter", "ID Chara Character CharacterLv\n9 1 3 2\n9 2 6 0");
  // The pieces are summed over the stars below StarIniti: hero 9 starts with 2 stars, so stars 0
  // and 1 count, 10 + 20 = 30, and the 50 of star 2 doesn't. A hero without rows needs 0.
  table("HeroStars", "ID Star StarIniti ItemNum\n8 0 5 1000\n9 0 2 10\n9 1 2 20\n9 2 2 50");
  // For a mount only the row of star 0 counts: 30 for mount 6, not 30 + 60.
  table("MountStar", "ID Star NeedItem\n6 0 [[151,30]]\n6 1 [[151,60]]");
  text("紫色品质", "Epic");
  using namespace Prefabs;
  // In getCostStr the first number is the need and the second what is held. Holding 5 of 5 is
  // enough, unless the last flag is set, which turns 5 of 5 red. The last case joins three numbers
  // without a gap: 1500.0 as it is, 15.0 divided by 100, and 0.13 from 1500 / (1500 + 10000).
  const std::pair<std::string, const char*> cases[] = {
      {inQualityColour("Mira", 2, 3), "<color=#228BCF>Mira+3</color>"},
      {inQualityColour("Mira", 7), "Mira"},
      {inHeroColour("Mira", 9, 1), "<color=#8534E9>Mira+2</color>"},
      {inLightQualityColour("Mira"), "<color=#FFFFFF>Mira</color>"},
      {inSpecialQualityColour("Mira", 4, 1), "<color=#FFB238>Mira+1</color>"},
      {heroQualityName(9, 1), "<color=#8534E9>Epic+2</color>"},
      {heroQualityName(9, 2), ""},
      {heroQualityName(9, 3), ""},
      {str(heroPiecesNeeded(9)), "30"},
      {str(heroPiecesNeeded(7)), "0"},
      {str(mountPiecesNeeded(6)), "30"},
      {str(mountPiecesNeeded(7)), "0"},
      {inNameColour("Mira"), "<color=#FF6400>Mira</color>"},
      {callFeature("Prefabs.getCostStr", {5, 4, true}).text(), "<color=#C32E03>4/5</color>"},
      {callFeature("Prefabs.getCostStr", {5, 5, true}).text(), "<color=#03A90A>5/5</color>"},
      {callFeature("Prefabs.getCostStr", {5, 5, true, true}).text(), "<color=#C32E03>5/5</color>"},
      {callFeature("Prefabs.getCostStr", {5, 4, false, true}).text(), "<color=#C32E03>5</color>"},
      {starsText(9), "9★"},
      {starsText(10), ""},
      {attributeValueText(1, 1500), "1500"},
      {attributeValueText(2, 1500), "15.0%"},
      {attributeValueText(3, 10000), "50.0%"},
      {attributeValueText(4, 1500), "1500"},
      {str(attributeNumber(1, 1500), attributeNumber(2, 1500), attributeNumber(3, 1500)), "1500.015.00.13"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(CommonBuilders, CellsShowTheirStars) {
  Node under = ScriptCallHost::TryOpenUIScene("Cells", 1);
  using namespace Prefabs;
  // Seven stars fill the first row with five, 5 * 21 = 105 wide, and leave two for the second, 2 *
  // 21 = 42.
  Node mount = addMountCell(under, 5, 7, 3);
  EXPECT_EQ(mount.child("Image_Star").size(), (Size{105, 21}));
  EXPECT_EQ(mount.child("Image_Star_2").size(), (Size{42, 21}));
  EXPECT_EQ(mount.child("WakenLv").text(), "+3");
  EXPECT_EQ(addHeroCell(under, 5, 2, 0).child("Image_Star").size(), (Size{56, 30}));
  // Five stars just fit into the first row, so the second one must be hidden rather than left at
  // some old width.
  mount = addBondMount(under, 5, 5, true);
  EXPECT_TRUE(mount.child("Image_Battle").isActive());
  EXPECT_FALSE(mount.child("Image_Star_2").isActive());
}

TEST_F(CommonBuilders, CellsTellWhoAndWhat) {
  table("BuffBase", "ID BUFF_ICON\n7 haste");
  const Node under = ScriptCallHost::TryOpenUIScene("Cells", 1);
  // Returns an empty text for a hidden node, so a wanted "" below means that the node was switched
  // off, whatever image it still holds.
  auto picture = [](Node node) { return node.isActive() ? headless::widget(node).image : ""; };
  using namespace Prefabs;
  EXPECT_EQ(picture(addBuff(under, 7).child("Image_Icon")), "Textures/png/skill/haste");
  const Node players = under.child("Players");
  // Each call adds a child of its own in the order of the calls. Joining name and number of every
  // child therefore checks the order as well as the pairing.
  addResultName(players, "Mira", 500);
  addResultName(players, "Rolf", 70);
  std::string fought;
  for (const Node player : players.children()) fought += player.text() + player.child("BattleText").text();
  EXPECT_EQ(fought, "Mira500Rolf70");

  const Node hero = addHeroCell(under, 5, 2, 0), sex = under.child("Sex");
  // The cell already shows two stars from addHeroCell; showing a plain hero in it has to hide them
  // again.
  showPlainHero(hero, 6, "Rolf");
  EXPECT_EQ(hero.child("Text_Name").text(), "Rolf");
  EXPECT_FALSE(hero.child("Image_Star").isActive());
  // The unknown number 2 stands between the two known ones, so the node must be hidden by it and
  // then come back for 1.
  for (auto [number, shown] : {std::pair(0, "Atlas65/65_ic_man"), {2, ""}, {1, "Atlas65/65_ic_woman"}}) {
    setSex(sex, number);
    EXPECT_EQ(picture(sex), shown);
  }

  table("globalSetup", "ID Param\nVIPLevel_UIShow 2");
  table("vipLevelNew", "ID IconShow\n1 bronze\n2 silver");
  // Level 1 has an icon but lies below the minimum of 2, and level 101 has no row; both hide the
  // node that level 2 has just shown.
  for (auto [level, shown] : {std::pair(2, "UI/Atlas/NameTitle/silver"), {1, ""}, {101, ""}}) {
    setVIP(sex, level);
    EXPECT_EQ(picture(sex), shown);
  }
}

}  // namespace
