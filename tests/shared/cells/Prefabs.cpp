/*
 * Checks the Prefabs helpers that colour names, write costs and attributes, and fill item, mount,
 * hero and VIP cells. Each test first writes the table rows that the helpers look up, then
 * compares the finished text or the child nodes of the cell. Star rows are checked by their size,
 * since a row is as wide as the number of stars it shows.
 */
#include "core/str.h"
#include "features/chat/NewChatManager.h"
#include "host/Screens.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/Costs.h"
#include "tests/Game.h"

namespace {

using CommonBuilders = Game;

TEST_F(CommonBuilders, TextsFollowQualityCostAndAttribute) {
  // Pairs of attribute and way to show it; the empty entry has to be skipped. Way 0 is the plain
  // number and way 1 divides by 100, so 1500 reads 15.0%. The way 2 results fit v / (v + 10000):
  // 10000 gives 50.0% and 5000 gives 0.33. Attribute 4 isn't listed and is shown plainly.
  table("globalSetupText", "ID Param2\nAttributeShowWay [[1,0],[],[2,1],[3,2]]");
  table("HeroCharacter", "ID Chara Character CharacterLv\n9 1 3 2");
  using namespace Prefabs;
  const std::pair<std::string, const char*> cases[] = {
      {addColorByCharacter("Mira", 2, 3), "<color=#228BCF>Mira+3</color>"},
      {addColorByCharacter("Mira", 7), "Mira"},
      {addSpecialColorByCharacter("Mira", 1), "<color=#0BDB0E>Mira</color>"},
      {addColorByHeroCharacter("Mira", 9, 1), "<color=#8534E9>Mira+2</color>"},
      {addCharacterName(9, 1), "<color=#8534E9>紫色品质+2</color>"},
      {addColorByFateLevel("Mira"), "<color=#FF6400>Mira</color>"},
      {addSpecialColorByChannel("Mira", NewChatManager::Channel_Guild), "<color=#741A81>Mira</color>"},
      {addSpecialColorByChannel("Mira", NewChatManager::Channel_World), "Mira"},
      {getCostStr(5, 3, true), "<color=#C32E03>3/5</color>"},
      {getCostStr(5, 3, true, true), "<color=#03A90A>3/5</color>"},
      {getCostStr(5, 8, false, true), "<color=#03A90A>5</color>"},
      {formatNumberStr(99999), "99999"},
      {formatNumberStr(100000), "10万"},
      {getHeroStarStr(9), "九星"},
      {getHeroStarStr(10), ""},
      {getAttrStr(1, 1500), "1500"},
      {getAttrStr(2, 1500), "15.0%"},
      {getAttrStr(3, 10000), "50.0%"},
      {getAttrStr(4, 1500), "1500"},
      {str(getAttrValue(2, 1525)), "15.25"},
      {str(getAttrValue(3, 5000)), "0.33"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(CommonBuilders, CellsShowTheirCountsAndStars) {
  table("Item", "ID Name Character\n5 Sword 4");
  Node under = ScriptCallHost::TryOpenUIScene("Cells", 1);
  using namespace Prefabs;
  // Items shorten their count from 10000 on, whereas coins still show all the digits.
  EXPECT_EQ(addItem(under, 5, 10000).child("Text_Count").text(), "1万");
  // Item 6 has no row, so no cell comes back.
  EXPECT_FALSE(addItem(under, 6));
  EXPECT_EQ(addCoin(under, 1, 10000).child("Text_Count").text(), "10000");
  // Seven stars split into a full row of five and a second row of two. At 21 a star that makes
  // widths of 105 and 42.
  Node mount = addFullMount(under, 5, 2, 7, true, 3);
  EXPECT_EQ(mount.child("Image_Star").size(), (Size{105, 21}));
  EXPECT_EQ(mount.child("Image_Star_2").size(), (Size{42, 21}));
  EXPECT_EQ(mount.child("WakenLv").text(), "+3");
  EXPECT_EQ(addFullHero(under, 5, 0, 2).child("Image_Star").size(), (Size{56, 30}));
  Node name = under.child("Name");
  // Only the name node is given, so setItem must cope with the other parts being absent.
  setItem({.name = name}, 5);
  EXPECT_EQ(name.text(), "<color=#DD852B>Sword</color>");
  table("vipLevel", "ID IconShow\n0 V0\n3 V3");
  // The lowest VIP level that is shown. Level 0 has an icon row too, yet it stays hidden because
  // it is below 1.
  table("globalSetup", "ID Param\nVIPLevel_UIShow 1");
  setVIP(name, 0);
  EXPECT_FALSE(name.isActive());
  setVIP(name, 3);
  EXPECT_TRUE(name.isActive());
}

}  // namespace
