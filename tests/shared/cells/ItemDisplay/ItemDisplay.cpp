/*
 * Draws items, equipment and skills into cells on a headless screen and compares the marks,
 * pictures, names and sizes that result. Most tests put rows into the tables, hand an ItemCellData
 * to a drawing function and read the node tree back, as text or part by part. Bag and equipment
 * messages supply what the comparison arrows need. Several tests draw over the same cell
 * repeatedly, because what one item switched on must be gone when the next is drawn. Names and
 * lists are checked both directly and through calls by name.
 */
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemCellData.h"

#include "host/ItemCells.h"
#include "host/Screens.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/KeptItemCell.h"
#include "shared/cells/ItemDisplay/Marks.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/cells/ItemDisplay/OtherPlayers.h"
#include "shared/cells/ItemDisplay/Painter.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace ItemDisplay;

namespace {

// Its player has career 1 and level 20. DetailedType3 is 1 for the sword and the helmet but 2 for
// the staff, which is why the staff is marked as not for this player.
struct Cells : Game {
  Cells() {
    table(
        "Item",
        "ID Name ItemType DetailedType DetailedType2 DetailedType3 Character Order UseType UseParam1 "
        "UseParam2 "
        "UseParam3 DebrisJudge\n"
        "109 Dust 0 0 0 0 2 0 0 0 0 0 0\n801 Sword 8 1 0 1 3 4 0 0 0 0 0\n"
        "802 Staff 8 1 0 2 3 4 0 0 0 0 0\n201 Rune 20 1 0 0 4 0 0 0 0 0 0\n"
        "421 Charm 42 1 0 2 4 5 0 0 0 0 0\n571 Card 4 0 0 0 4 0 57 5 30 7 0\n"
        "401 Hoof 4 0 0 0 4 0 0 0 6 0 1\n601 Grail 60 1 3 6 4 5 0 0 0 0 0\n"
        "501 Helm 50 6 0 1 3 2 0 0 0 0 0\n502 Hat 50 6 0 1 1 1 0 0 0 0 0\n"
        "611 Seal 61 1 0 0 5 2 0 0 0 0 0\n561 Ember 56 1 0 3 5 1 0 0 0 0 0\n"
        "511 Wing 51 2 4 0 5 0 0 0 0 0 0\n231 Bridle 23 1 0 0 5 0 0 0 0 0 0\n"
        "211 Orbit 21 2 0 2 5 0 0 0 0 0 0\n311 Shard 31 0 0 0 4 0 0 0 8 0 0\n");
    // The card finds its rarity through UseParam1, 5, and the hoof through UseParam2, 6. RareType
    // 2 is written as SS and 3 as SSS.
    table("PetBase", "ID RareType\n5 2\n6 3");
    // The shard's UseParam2 is 8, so it takes RareType 1, shown as S, and Element 3, shown as
    // Wind.
    table("HallowsBaseNew", "ID RareType Element\n8 1 3");
    text("AutoExport66", "Stage {0}");
    text("goods_normal", "Fine");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1, .m_level = 20});
    parent = ScriptCallHost::TryOpenUIScene("Cells", 1);
  }
  ~Cells() { ScriptCallHost::ReleaseAllItemChild(parent); }

  std::string shows(const ItemCellData& item, const Look& look = {}) {
    // The cell from the call before goes first, so parent.children()[0] is the one just drawn.
    ScriptCallHost::ReleaseAllItemChild(parent);
    showItem(parent, item, look);
    return seen();
  }
  static std::string seen() {
    std::string seen;  // on one line, without the screen's name
    // Reading word by word folds line breaks and indentation into single spaces. The words Cells,
    // UIItem and UIItem: are skipped wherever they stand, so no item here may use them as its
    // name.
    std::istringstream words(headless::show());
    for (std::string word; words >> word;)
      if (word != "Cells" && word != "UIItem" && word != "UIItem:") seen += (seen.empty() ? "" : " ") + word;
    return seen;
  }

  Node parent;
};

TEST_F(Cells, EachFamilyHasItsMarks) {
  // Marks come from the item's row unless the data brings its own. The charm has no m_star and
  // gets two stars from DetailedType3, and its tier 5 is the Order. A sword known by its number
  // alone shows just its name, while quality and stars, or a count for the staff, bring out the
  // tier.
  const std::pair<ItemCellData, const char*> cases[] = {
      {{.m_itemId = 109, .m_itemNum = 5, .m_bind = 1}, "<Dust x5> Bound *"},
      {{.m_itemId = 1003, .m_itemNum = 5, .m_bind = 1}, "<item 1003 x5>"},
      {{.m_itemId = 109, .countText = "7/6"}, "<Dust: takes 6, you have 7>"},
      {{.m_itemId = 109, .m_multiple = 2, .m_timeLimit = 1}, "<Dust> Limited * Double \"x2\""},
      {{.m_itemId = 801}, "<Sword>"},
      {{.m_itemId = 801, .m_noWay = true}, "<Sword>"},
      {{.m_itemId = 801, .quality = 3, .m_star = 2}, "<Sword> ★★ \"Tier 4\" Better *"},
      {{.m_itemId = 802, .m_itemNum = 1}, "<Staff> \"Tier 4\" Not for you *"},
      {{.m_itemId = 201, .m_star = 5, .m_level = 3, .m_stage = 2}, "<Rune> 5★ \"Stage 2\" Level \"Lv.3\""},
      {{.m_itemId = 421, .m_level = 6, .m_compare = -1}, "<Charm +6> ★★ \"Tier 5\" Worse *"},
      {{.m_itemId = 571, .m_itemNum = 2}, "<Card x2> 7★ Level 2 \"Lv.30\" Rarity SS *"},
      {{.m_itemId = 401, .m_itemNum = 2}, "<Hoof x2> Rarity SSS * Shard *"},
      {{.m_itemId = 311}, "<Shard> Wind * Rarity S *"},
      {{.m_itemId = 601}, "<Grail> Count \"6\" Tag \"III\""},
      {{.m_itemId = 501, .m_itemNum = 1}, "<Helm> \"Tier 2\" Better *"},
      {{.m_itemId = 611, .m_level = 1}, "<Seal> Grade \"II\""},
      {{.m_itemId = 611, .m_consume = 3, .m_compare = 1}, "<Seal> Better * Grade \"II\" Consume num \"3\""},
      {{.m_itemId = 561}, "<Ember> Equip type \"Armour\" ★★★"},
      {{.m_itemId = 511}, "<Wing Lv.4> Holy wing *"},
      {{.m_itemId = 231, .m_score = 5, .m_level = 2}, "<Bridle> Better * Level \"+2\""},
      {{.m_itemId = 211, .m_level = 7}, "<Orbit> ★★ Level \"+7\""},
  };
  for (const auto& [item, expected] : cases) EXPECT_EQ(shows(item), expected);
}

TEST_F(Cells, AnothersEquipmentTellsWhatWasDoneToItsPlace) {
  // The staff belongs to another career, yet no mark says so, since the piece is someone else's.
  // The 4 is shown as the level of the place, and the suit is named by the text goods_normal.
  showOthersPiece(parent, {.m_cfg_id = 802, .m_character = 5, .m_star = 1}, 1, 4);
  EXPECT_EQ(seen(), "<Staff> ★ Level \"+4\" Suit \"Fine\"");
}

// Compares a sword with an empty place, and with worn ones that are as good, worse and better.
TEST_F(Cells, ArrowsCompareWithWhatIsWorn) {
  // Gives the picture of the comparison mark, or an empty text when the mark is hidden.
  auto arrow = [&](const ItemCellData& item) {
    shows(item);
    Node compare = parent.children()[0].child("Node_Equip/Compare");
    return compare.isActive() ? headless::widget(compare).image : "";
  };
  const std::string better = "Atlas00/00_oth_ShangLv01", worse = "Atlas00/00_oth_XiaHong01",
                    notMine = "Atlas00/00_oth_JinYong01";
  ItemCellData sword{.m_itemId = 801, .quality = 3, .m_star = 2};
  EXPECT_EQ(arrow(sword), better);
  // A career that doesn't fit outweighs even quality 7.
  EXPECT_EQ(arrow({.m_itemId = 802, .quality = 7}), notMine);
  // The bag now holds a worn sword, but its equipment record hasn't come. Until it does there is
  // no arrow, rather than the one for an empty place.
  receive(msg::GS2U_item_bag_change{9, 50, 0, {{1, 801, 1}}, {}});
  EXPECT_EQ(arrow(sword), "") << "nobody knows yet what is worn";
  receive(msg::GS2U_EqUpdate{{{.m_equid = 1, .m_cfg_id = 801, .m_character = 3}}});
  // Starting from the worn sword's own score gives a tie, which has no arrow. One point more turns
  // it to better, and taking two off again leaves it one point short, hence worse.
  sword.m_score = EquipManager::wornScore(1);
  EXPECT_EQ(arrow(sword), "");
  ++*sword.m_score;
  EXPECT_EQ(arrow(sword), better);
  *sword.m_score -= 2;
  EXPECT_EQ(arrow(sword), worse);

  EXPECT_EQ(arrow({.m_itemId = 502}), better);
  // Neither helmet comes with a score here. The worn one has the higher Order and Character, 2 and
  // 3 against 1 and 1, so the same hat that was better than nothing is now worse.
  receive(msg::GS2U_item_bag_change{32, 50, 0, {{2, 501, 1}}, {}});
  EXPECT_EQ(arrow({.m_itemId = 502}), worse);
  // An m_compare in the data is shown as it is told.
  EXPECT_EQ(arrow({.m_itemId = 421, .m_compare = 1}), better);
}

TEST_F(Cells, PreciousThingsShine) {
  // Tabs separate the columns because item 42 leaves both of its VFX cells empty, and spaces
  // couldn't keep those in place.
  table(
      "Item",
      "ID\tItemType\tOrder\tCharacter\tCharacterVFX\tImportantVFX\n"
      "42\t42\t9\t7\t\t\n1\t0\t0\t1\tred/a_\tdongtai/dongtai_\n");
  table(
      "globalSetupText",
      "ID Param Param2\nEqiupCharacterVFXControl low/l_ [[1,3,0]]\nEqiupCharacterVFXgoldControl gold/g_ "
      "[[9,6,2]]\n"
      "EqiupLight light/l_ [[1,9,1]]\nDragonGodEqiupLight dragon/d_ [[5,3,20]]");
  // Draws the item and lists the pictures of the glow and of the sweep of light over it, with a
  // dash for one that is off.
  auto shine = [&](const ItemCellData& item) {
    shows(item);
    std::string all;
    for (auto path : {"vfx", "vfx/saoguang"}) {
      Node node = parent.children()[0].child(path);
      // The second node hangs under the first, so each is asked for its own flag; isActive() would
      // let a hidden parent hide its state.
      all += node.isActiveSelf() ? headless::widget(node).image + " " : "- ";
    }
    return all;
  };
  EXPECT_EQ(shine({.m_itemId = 1}), "red/a_ dongtai/dongtai_ ");
  // Only the stars differ between this case and the next: one star gives no glow at all, three
  // give both. The low glow doesn't step in for the one-star item, though it does in the last
  // case, where the quality is 4.
  EXPECT_EQ(shine({.m_itemId = 42, .m_star = 1}), "- - ") << "the highest tier decides alone";
  EXPECT_EQ(shine({.m_itemId = 42, .m_star = 3}), "gold/g_ dragon/d_ ") << "also below the usual light";
  EXPECT_EQ(shine({.m_itemId = 42, .quality = 4, .m_star = 1}), "low/l_ - ");
}

TEST_F(Cells, TakeTheSizeOfTheirParent) {
  // Returns the width of the cell and the scale of its stars, which have to follow the same size.
  auto size = [&](double side) {
    shows({.m_itemId = 421}, {.size = side});
    Node cell = parent.children()[0];
    return std::pair(cell.size().width, cell.child("Node_Equip/Stars").scale().x);
  };
  // The usual side is 80, so 60 scales the stars to 0.75. At 100 they stay at 1 instead of growing
  // to 1.25.
  EXPECT_EQ(size(60), std::pair(60.0, 0.75));
  EXPECT_EQ(size(100), std::pair(100.0, 1.0));
  // A fraction is taken as a factor rather than a length: half of 80 is 40.
  EXPECT_EQ(size(0.5), std::pair(40.0, 0.5));
  // Zero asks for the parent's width, which is 85 until setSize makes it 50.
  EXPECT_EQ(size(0).first, 85);
  parent.setSize({50, 50});
  EXPECT_EQ(size(0).first, 50);
}

TEST_F(Cells, SkillsShowInOneCellThatChanges) {
  table("SkillBase", "ID Icon SkillCharacter\n7 fire 4");
  table("BuffBase", "ID BUFF_ICON\n9 slow");
  int pressed = 0;
  // An empty skill still makes the cell but hides its icon. The handles taken from it serve for
  // the whole test, because later calls return the same cell.
  Node cell = showSkill(parent, {});
  Node icon = cell.child("Btn_SkillBg/Raw_Icon"), frame = cell.child("Btn_SkillBg");
  EXPECT_FALSE(icon.isActive());
  EXPECT_EQ(showSkill(parent, {.id = 7, .press = [&] { ++pressed; }}), cell);
  EXPECT_EQ(headless::widget(icon).image, "Textures/png/skill/fire");
  EXPECT_EQ(headless::widget(frame).image, "Atlas00/00_skillPinzhi4");
  press("Cells", "Btn_SkillBg");
  EXPECT_EQ(pressed, 1);
  // SkillBase has no 9, so the icon is found in BuffBase.
  showSkill(parent, {.id = 9});
  EXPECT_EQ(headless::widget(icon).image, "Textures/png/skill/slow");
  cell.destroy();
}

TEST_F(Cells, TipsShowWhatGrowsWithItsStars) {
  table(
      "Item",
      "ID Name ItemType DetailedType UseType UseParam1 UseParam2 EquipLevel Character\n170 Feather 17 0 0 0 "
      "0 0 2\n"
      "180 Down 18 0 0 170 0 0 4\n190 Orb 19 0 0 0 0 0 3\n230 Hero 2 14 0 0 4 0 3\n150 Horse 15 0 0 0 0 0 3\n"
      "240 Rein 2 24 0 0 2 0 3\n160 Cloak 2 22 14 6 0 0 3");
  table("WingBase", "ID Class\n170 3");
  table("WingStar", "ID Star Character\n170 0 2\n170 7 5");
  table("TalismanBase", "ID Type Class\n190 2 4");
  // Paints an item onto one shared node and sums up its level, its three strips of stars, its
  // fragment marks and its talisman picture. As the node is the same each time, leftovers of the
  // previous item would show up in the text.
  auto tip = [&](const ItemCellData& item) {
    Node cell = parent.child("Painted");
    paintCell(cell, item);
    auto width = [&](std::string_view strip) {
      Node node = cell.child(strip);
      // A star is 12 wide, so the width of a strip tells how many it shows; a hidden strip counts
      // as none.
      return std::lround(node.isActive() ? node.size().width / 12 : 0);
    };
    return str(
        cell.child("Level").text(), ' ', width("WingsStarGrid/WingsStarGrid1"), ' ',
        width("WingsStarGrid/WingsStarGrid2"), ' ', width("StarGrid"), ' ',
        cell.child("RawImage").isActive() ? "fragment" : "", cell.child("Piece").isActive() ? "piece" : "",
        headless::widget(cell.child("Tali")).image);
  };
  // Seven stars fill the first strip with five and put the other two on the second. The tier is
  // the Class of the wings.
  EXPECT_EQ(tip({.m_itemId = 170, .m_star = 7}), "Tier 3 5 2 0 ");
  // UseParam1 of the down points to wings 170, from which it takes tier 3. It has no stars of its
  // own and is marked as a fragment.
  EXPECT_EQ(tip({.m_itemId = 180}), "Tier 3 0 0 0 fragment");
  EXPECT_EQ(headless::widget(parent.child("Painted/Image3")).image, "Atlas00/00_Pinzhi4")
      << "its own quality";
  EXPECT_EQ(tip({.m_itemId = 190}), "Tier 4 1 0 0 OboneTextures/Talisman_sicon2");
  EXPECT_EQ(tip({.m_itemId = 230}), " 0 0 4 piece");
  EXPECT_EQ(tip({.m_itemId = 150}), " 0 0 1 piece");
  // The rein shows one star in the usual strip, and its UseParam2 of 2 becomes two added stars, 24
  // wide.
  EXPECT_EQ(tip({.m_itemId = 240}), " 0 0 1 ");
  EXPECT_EQ(parent.child("Painted/AddStar").size().width, 24) << "a horse with three stars";
  tip({.m_itemId = 160});
  // The level on the cloak is its UseParam1, 6. The handle is kept so that the next item drawn, a
  // horse, can be seen to hide it.
  const Node cloak = parent.child("Painted/Image3/ItemPrefabPiFengLevel");
  EXPECT_EQ(cloak.text(), "Lv.6");
  tip({.m_itemId = 150});
  EXPECT_FALSE(cloak.isActive());
  // Quality 5 comes from the WingStar row for seven stars, not from the item's own Character of 2.
  EXPECT_EQ(nameOf({.m_itemId = 170, .m_star = 7}), Markup::inColourOf(5, "Star 7 Feather"));
  parent.child("Painted").destroy();
}

TEST_F(Cells, OlderCellsAreKeptAndDrawnAgain) {
  table(
      "Item",
      "ID Name ItemType DetailedType UseParam2 UseParam4 EquipLevel Character\n170 Feather 17 0 0 [] 0 2\n"
      "401 Hoof 4 0 0 [] 0 4\n1098 Honour 0 0 0 [] 0 1\n99 Shell 0 0 0 [] 0 1\n801 Sword 8 1 0 [] 7 3\n"
      "1000000 Gem 2 0 0 [] 0 5");
  table("WingBase", "ID Class\n170 3");
  table("WingStar", "ID Star Character\n170 7 5");
  // A hidden node gives a dash, so it can't be mistaken for a visible one without a picture.
  auto image = [](Node node) { return node.isActive() ? headless::widget(node).image : "-"; };
  KeptItemCell cell = makeCell({.m_itemId = 170, .m_star = 7}, parent, {60, 60});
  const CellParts& parts = cell.parts();
  EXPECT_EQ(parts.level.text(), "Tier 3");
  EXPECT_EQ(image(parts.border), "Atlas00/00_Pinzhi5");
  EXPECT_EQ(parts.cell.size().width, 60);
  // The same cell now shows a shard. The tier of the wings has to be cleared, or it would stand
  // before the 3 in the joined text below.
  cell.refresh({.m_itemId = 401, .m_itemNum = 3, .m_bind = 1});
  EXPECT_TRUE(parts.cell.child("RawImage").isActive());
  EXPECT_FALSE(parts.cell.child("LockImage").isActive()) << "these have none";
  EXPECT_EQ(parts.level.text() + parts.count.text(), "3");
  // An item without a row is logged and the cell stays as it was, with the count of the one
  // before.
  cell.refresh({.m_itemId = 7000});
  EXPECT_TRUE(logged("找不到配置档:7000"));
  EXPECT_EQ(parts.count.text(), "3");
  // Item 98 has no row and is drawn with the icon of 1098, while 99 has its own row and keeps its
  // number.
  for (auto [id, name] : {std::pair(98, 1098), {99, 99}}) {
    cell.refresh({.m_itemId = id});
    EXPECT_EQ(headless::widget(parts.icon).itemIcon, name);
  }

  // The quick cell isn't made at all for an unknown item, so callers have to test what they get.
  EXPECT_FALSE(makeQuickCell({.m_itemId = 7000}, parent));
  auto quick = makeQuickCell({.m_itemId = 1000000}, parent);
  const Node lock = quick->parts().cell.child("LockImage");
  EXPECT_TRUE(lock.isActive()) << "unless it is told otherwise";
  quick->refresh({.m_itemId = 1000000, .m_bind = 0});
  EXPECT_FALSE(lock.isActive());
  // A bound sword shows no lock, unlike the gem, which had one even without being told that it was
  // bound.
  quick->refresh({.m_itemId = 801, .m_bind = 1});
  EXPECT_FALSE(lock.isActive());
  const Node name = parent.child("Name");
  quick->writeName(name);
  EXPECT_EQ(name.text(), itemName(801));
  quick->release();
  EXPECT_FALSE(lock);
  // The node is gone after release(), and a late call on the cell must simply pass.
  quick->setShown(true);

  // Only two parts are supplied, so drawing has to leave out those that aren't there.
  KeptItemCell own = cellOn({.border = parent.child("Border"), .count = parent.child("Count")});
  own.refresh({.m_itemId = 401, .m_itemNum = 2});
  EXPECT_EQ(parent.child("Count").text(), "2");
  EXPECT_TRUE(parent.child("Border/fragmentflag").isActive());
  // The border still carries the fragment flag of the hoof, and painting a sword on it has to
  // switch that off.
  paintIcon({.icon = parent.child("Icon"), .border = parent.child("Border")}, 801, 5, name);
  EXPECT_FALSE(parent.child("Border/fragmentflag").isActive());
  EXPECT_EQ(name.text(), itemName(801, 5));
  for (auto node : {"Border", "Count", "Icon", "Name"}) parent.child(node).destroy();
}

TEST_F(Cells, PicturesFollowTheirTables) {
  table("FateLevel", "ID Character\n1 2\n2 3");
  table("CharacterSwitch", "ID\tHeadIcon\n1004\t[[\"2\",\"young\"],[\"3\",\"old\"],[\"3\",\"wise\"]]");
  // Level 2 has Character 3, and of the two heads listed for "3" the last one wins.
  EXPECT_EQ(fateHead(2, 1004), "Textures/png/itemicon/wise");
  // Level 3 is missing from the first table and number 1 from the second, and either gap gives an
  // empty path.
  EXPECT_EQ(fateHead(3, 1004) + fateHead(2, 1), "");
  const auto icon = showPlainItem(parent, 801, {.isGrey = true});
  // The cell was grey for the sword. Nothing asks for that now, so the reused frame must lose it.
  EXPECT_EQ(showPlainItem(parent, 802, {.quality = 5}).cell, icon.cell) << "it changes";
  EXPECT_EQ(headless::widget(icon.frame).image, "Atlas00/00_Pinzhi5");
  EXPECT_FALSE(headless::widget(icon.frame).grey);
  // Marking twice gives the same node back instead of adding a second mark.
  EXPECT_EQ(markAsMakeable(icon.cell), markAsMakeable(icon.cell));
  EXPECT_FALSE(markAsMakeable({}));
  EXPECT_TRUE(logged("合成标记父节点为空"));
  EXPECT_TRUE(markAssembled(icon.cell).isActive());
  EXPECT_FALSE(markAssembled({}));
  EXPECT_TRUE(logged("装配标记父节点为空"));
  icon.cell.destroy();
}

TEST_F(Cells, NamesTellQualityStarsAndKind) {
  table("WingBase", "ID Class\n109 3");
  table("WingStar", "ID Star Character\n109 2 4");
  table("ItemType", "ItemType DetailedType TypeName\n8 0 Equipment\n8 1 Weapon\n50 6 Helmet");
  EXPECT_EQ(nameOfWings(109, 2, NameForm::classAndStars), Markup::inColourOf(4, "Tier 3 Star 2 Dust"));
  // Zero stars are left out of the name, even when the form asks for stars.
  EXPECT_EQ(nameOfWings(109, 0, NameForm::stars), nameOfWings(109));
  // The third argument limits the name to that many letters.
  EXPECT_EQ(itemName(801, 2, 3), Markup::inColourOf(2, "Swo"));
  EXPECT_EQ(itemName(801, 6), Markup::inColourOf(6, "Sword", false, true)) << "with the suffix of equipment";
  // The sword's DetailedType is 1, but its type name comes from the general row with 0, not from
  // the row called Weapon. The helmet below does use its own DetailedType, 6.
  EXPECT_EQ(typeNameOf(801), "Equipment");
  EXPECT_EQ(typeNameOf(501), "Helmet");
  EXPECT_EQ(typeNameOf(109), "Unknown kind");
  // A quality of 0 given by name is used as a colour and isn't read as missing. Numbers without a
  // text, such as 0 for the occupation or 6 for the influence, give an empty one.
  const std::pair<Value, std::string> byName[] = {
      {callFeature("GetIconSprite.GetItemName", {801}), itemName(801)},
      {callFeature("GetIconSprite.GetItemName", {801, 0, 3}), Markup::inColourOf(0, "Swo")},
      {callFeature("GetIconSprite.GetBwStr", {4}), "Armour"},
      {callFeature("GetIconSprite.GetOccupationText", {0}), ""},
      {callFeature("GetIconSprite.GetInfluenceText", {6}), ""},
      {callFeature("GetIconSprite.GetCampStrFull", {2}), "The moon"},
  };
  for (const auto& [told, wanted] : byName) EXPECT_EQ(told.text(), wanted);
}

TEST_F(Cells, PartsHaveNames) {
  table("Item", "ID ItemType DetailedType\n810 10 2\n50 5 4\n801 8 1");
  for (auto [item, part] : {std::pair(810, "For defence"), {50, "Ring"}, {801, ""}})
    EXPECT_EQ(partName(item), part);
}

TEST_F(Cells, WhatGrowsIsLeftOutOfAList) {
  // Rows 2 and 3 differ only in UseParam2, where 0 counts as growing and 1 doesn't. Row 6 is kept
  // too, and it is the one with something in UseParam4.
  table(
      "Item",
      "ID ItemType DetailedType UseParam2 UseParam4\n1 3 0 0 []\n2 2 24 0 []\n3 2 24 1 []\n4 17 0 0 []\n5 19 "
      "0 0 []\n6 2 14 3 [[1]]");
  // A list element needs no more than an m_itemID here.
  struct Got {
    int64_t m_itemID;
  };
  List<Got> all;
  Value::Values pairs;
  for (int64_t id = 1; id <= 6; ++id) {
    all.push_back({id});
    pairs.push_back(Value::Values{id, 5});
  }
  // Both ways add to one text, so items 3 and 6 must appear twice: once from the typed list, once
  // from the pairs passed by name.
  std::string kept;
  for (const Got& item : withoutGrowing(all)) kept += str(item.m_itemID, ' ');
  const Value told = callFeature("GetIconSprite.CheckOutMountAndHero", {pairs});
  for (const Value& item : told.list()) kept += str(item.list()[0].whole(), ' ');
  EXPECT_EQ(kept, "3 6 3 6 ");
}

TEST(Shares, AreCutDownNotRounded) {
  // The cut goes downward, so -0.01 becomes -0.1 and not 0. In binary 0.29 times 100 falls just
  // short of 29, and a plain floor would turn it into 0.28.
  const std::pair<double, double> cases[] = {
      {toOneDecimal(2.56), 2.5},   {toOneDecimal(-0.01), -0.1},    {toTwoDecimals(2.567), 2.56},
      {toTwoDecimals(0.29), 0.29}, {toTwoDecimals(-0.011), -0.02},
  };
  for (auto [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

}  // namespace
