/*
 * Tests the cells that show portraits, items, heads and rows of stars, by what the headless
 * widgets hold after each call. The fixture fills small config tables and opens a scene, and the
 * functions under test put their cells beneath it. Some tests call these functions directly,
 * others go through callFeature with a name and a list of arguments. Expected backgrounds come
 * from qualityBackground, so the tests pin down which quality is chosen and not how its image is
 * called.
 */
#include "shared/screens/CommonUI/Portraits.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "headless/HostAnnouncements.h"
#include "host/ItemCells.h"
#include "host/Screens.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/Stars.h"
#include "tests/Game.h"

using namespace CommonUI;

namespace {

// Ids repeat across the tables on purpose of the checks: item 5 has Character 3 while hero 5 has
// Character 4, so a wrong background tells that the wrong table was read.
struct Portraits : Game {
  Portraits() {
    table("Item", "ID Name ItemType Character\n5 Rolf 3 3\n6 Horse 15 2\n20001 Potion 2 4");
    table("MonsterBase", "ID Name Icon Character\n8 Wolf wolf 1");
    table("HeroCharacter", "ID Chara Character\n5 2 4");
    table("HeroStars", "ID Star StarIniti\n5 0 3");
    table("MountBase", "ID Character\n6 5");
    parent = ScriptCallHost::TryOpenUIScene("Portraits", 1);
  }
  // A hidden node gives "-", which keeps it apart from an active one without an image, which gives
  // an empty string.
  static std::string picture(Node node) { return node.isActive() ? headless::widget(node).image : "-"; }

  Node parent;
};

TEST_F(Portraits, MonstersAndItemsHaveCellsOfTheirOwn) {
  const Node wolf = showPortrait(parent, 8, true, Portrait::monster);
  EXPECT_EQ(wolf.name(), "monster");
  // The trailing "-" stands for IconBack, which has to be hidden for a monster.
  EXPECT_EQ(picture(wolf.child("Image")) + picture(wolf.child("IconBack")), "Textures/png/itemicon/wolf-");
  EXPECT_EQ(picture(showPortrait(parent, 20001, false, Portrait::item)), qualityBackground(4));
  // An id of -1 still gives a cell, with its picture hidden; id 9 has no row in MonsterBase and is
  // logged.
  EXPECT_FALSE(showPortrait(parent, -1, true, Portrait::monster).child("Image").isActive());
  showPortrait(parent, 9, true, Portrait::monster);
  EXPECT_TRUE(logged("Monster表缺失：9"));

  const Node potion = showItemIcon(parent, 20001, 5);
  // Name and count run together here: "item_20001" and "5".
  EXPECT_EQ(potion.name() + potion.child("Text").text(), "item_200015");
  // The same item under the same parent gets the same node again, and leaving out the count clears
  // the text of the first call.
  EXPECT_EQ(showItemIcon(parent, 20001), potion) << "it changes";
  EXPECT_EQ(potion.child("Text").text(), "");
  EXPECT_FALSE(showItemIcon(parent, 7));
  EXPECT_TRUE(logged("item表缺失：7"));
}

TEST_F(Portraits, HeadsShowQualityAndStars) {
  const struct {
    HeadCell head;
    int64_t quality, stars;
  } cases[] = {
      {{.id = 5, .stars = 2, .quality = 2}, 4, 2},
      {{.id = 5, .stars = -1, .quality = 2}, 4, 3},
      {{.id = 6, .kind = HeadCell::mount}, 5, 1},
      {{.id = 6, .stars = 4, .quality = 2, .kind = HeadCell::mount}, 2, 4},
      {{.id = 8, .kind = HeadCell::monster}, 1, 0},
  };
  for (const auto& [head, quality, stars] : cases) {
    const Node cell = showHead(parent, head), strip = cell.child("star");
    EXPECT_EQ(picture(cell), qualityBackground(quality));
    // A star is 12 wide, so three make a strip of 36; with no stars the strip is hidden and counts
    // as 0.
    EXPECT_EQ(strip.isActive() ? strip.size().width : 0, 12 * double(stars));
  }
  EXPECT_EQ(
      showHead(parent, {.id = 6, .kind = HeadCell::mount, .awakenLevel = 3}).child("Text_Awaken").text(),
      "+3");
  EXPECT_FALSE(showHead(parent, {}));
}

TEST_F(Portraits, OthersAskForThemByName) {
  text("Havo_hint_text0", "clear");
  const Value none, under = Value::object(parent);
  // Arguments go by position, with none for those left out. What is shown joins the cell's name, a
  // space, its picture and three texts, so "_type_6", a background and "+3" mean that only
  // Text_Awaken has words.
  const struct {
    std::string_view function;
    Value::Values arguments;
    std::string shown;
  } cases[] = {
      {"CommonUI.Monster_Init", {none, under, 20001, 0, 2}, "item20001 " + qualityBackground(4)},
      {"CommonUI.ItemIcon", {none, under, 20001, 3}, "item_20001 " + qualityBackground(4) + "3"},
      {"CommonUI.LoadHead", {under, 6, 4, 2, 15, none, 3}, "_type_6 " + qualityBackground(2) + "+3"},
      {"CommonUI.Havo_AddItems", {0, under, 1, true, 3, 2}, "0 <color='#5ACA2E'>clear</color>"},
  };
  for (const auto& [function, arguments, shown] : cases) {
    const Node cell = callFeature(function, std::span(arguments)).as<Node>();
    EXPECT_EQ(
        str(cell.name(), ' ', picture(cell), cell.text(), cell.child("Text").text(),
            cell.child("Text_Awaken").text()),
        shown);
  }
}

TEST_F(Portraits, OthersTellHowTheyComeBackFromTipsAndHowTheyLeave) {
  table("TalismanBase", "ID\n20001");
  text("Talisman_Look", "Look");
  bool left = false;
  // The callback refers to the local variable left, so it must run before the test ends. It is
  // reached in two steps: the cell opens ItemTips, and Look there calls it.
  callFeature(
      "CommonUI.Chall_InitWithBigTipBytype",
      {{}, Value::object(parent), 20001, 1, {}, asValue([&] { left = true; })});
  press("Portraits", "Potion x1");
  press("ItemTips", "Look");
  EXPECT_TRUE(left);
  ScriptCallHost::ReleaseAllItemChild(parent);
}

TEST_F(Portraits, StarsAreLitUpToALevel) {
  // Lit stars give "*", grey ones "-", and hidden ones nothing, so a row that was cut from four to
  // three reads "***" even if the fourth node is still there.
  auto row = [&] {
    std::string lit;
    for (Node star : parent.children()) lit += star.isActive() ? headless::widget(star).grey ? "-" : "*" : "";
    return lit;
  };
  drawStarRow(2, parent, 4);
  EXPECT_EQ(row(), "**--");
  lightStarRow(parent, 3, true);
  EXPECT_EQ(row(), "***");
  // A level below zero lights nothing. Positions depend on the number of stars: the node "2" moves
  // to the middle once there are four.
  drawStarArc(-1, parent, 2);
  EXPECT_EQ(row(), "--");
  EXPECT_EQ(parent.child("2").position(), (Vector3{75, -6, 0}));
  drawStarArc(1, parent, 4);
  EXPECT_EQ(parent.child("2").position(), Vector3());
  // A huge number must neither hang nor overflow; the row ends at 100 stars.
  drawStarArc(1, parent, INT64_MAX);
  EXPECT_EQ(row().size(), 100);
}

TEST_F(Portraits, WhatComesUpFlashesAndTellsWhatItIs) {
  const Value shown =
      callFeature("CommonUI.Chall_InitWithVFXAndSound", {{}, Value::object(parent), 20001, 5});
  // The result is a list, the cell first and its effect second, and the effect hangs below the
  // cell.
  const Node cell = shown.list()[0].as<Node>(), effect = shown.list()[1].as<Node>();
  EXPECT_TRUE(effect);
  EXPECT_EQ(effect.parent(), cell);
  for (int64_t item : {5, 20001}) EXPECT_TRUE(showItemWithTip(parent, {.m_itemId = item}).frame);
  ScriptCallHost::ReleaseAllItemChild(parent);
}

}  // namespace
