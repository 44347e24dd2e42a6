/*
 * Opens tips the way other screens do and reads what they show. One entry, Tips::showTips, serves
 * all items and picks the screen by the kind of item: ItemTips, EquipTips, LordRingTips,
 * OrnamentTips or OlderEquipTips; skills have an entry of their own. A caller names either an item
 * or, with m_id, a stack that the bags hold. A stack adds what an item alone can't give: it can be
 * used, and the tips end when it leaves its bag. The bags are filled by own() or by the messages
 * of the server, so these have to come before the tips.
 */
#include "shared/tips/Tips.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/ItemBagMessage.h"
#include "schema/LordRingManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "tests/Game.h"

namespace {

// Each row differs in what the tips depend on. 201 can be used and has a way to get it, 202 has
// neither, 801 and 802 are equipment of the same slot, and 203 and 205 to 207 name other bags than
// 1 in BagType.
struct TipsOf : InGame {
  TipsOf() {
    table(
        "Item",
        "ID Name ItemType DetailedType DetailedType3 Character Order UseType GetWay BagType\n"
        "201 Potion 2 0 0 1 0 1 [5] 1\n202 Rope 0 0 0 1 0 0 [] 1\n801 Sword 8 1 1 3 2 0 [] 1\n"
        "802 Axe 8 1 1 3 2 0 [] 1\n203 Dust 2 222 0 1 0 0 [] 40\n"
        "205 Emblem 2 1 0 1 0 0 [] 9\n206 Blade 10 1 0 1 0 0 [] 8\n207 Card 27 1 0 1 0 0 [] 17\n");
  }
};

TEST_F(TipsOf, AStackIsUsedThere) {
  int64_t potion = own(201);
  bool left = false;
  // The potion is there and usable, so m_noWay alone has to hide the button.
  Tips::showTips({.m_itemId = 201, .m_id = potion, .m_noWay = true});
  EXPECT_FALSE(sees("ItemTips", "Btn_Use")) << "these tips lead nowhere";
  Tips::showTips({.m_id = potion}, {.leave = [&] { left = true; }});
  EXPECT_NE(read("ItemTips", "Name").find("Potion"), std::string::npos);
  EXPECT_TRUE(sees("ItemTips", "Btn_Get"));
  press("ItemTips", "Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, potion);
  EXPECT_FALSE(isOpen("ItemTips"));

  // The potion's row allows its use, but without an m_id there is no stack to which a request
  // could refer.
  Tips::showTips({.m_itemId = 201});
  EXPECT_FALSE(sees("ItemTips", "Btn_Use")) << "nobody has it";
  Tips::showTips({.m_id = own(202)});
  EXPECT_FALSE(sees("ItemTips", "Btn_Use")) << "it is for nothing";
  EXPECT_FALSE(sees("ItemTips", "Btn_Get"));
}

TEST_F(TipsOf, StacksInBagsOfFeaturesCountToo) {
  // With the bare placeholder as its text, the label consists of the number alone.
  text("ItemTips_Owned", "{0}");
  receive(msg::GS2U_item_bag_change{40, 50, 0, {{1, 203, 3}}, {}});
  Tips::showTips({.m_id = 1});
  EXPECT_EQ(read("ItemTips", "Owned"), "3");
  // Four potions lie in the bag and five in the store, and tips for the stack in the store must
  // add both: 4 + 5 = 9.
  own(201, 4);
  receive(msg::GS2U_item_bag_change{BagType::BagStore, 50, 0, {{2, 201, 5}, {3, 202, 1}}, {}});
  Tips::showTips({.m_id = 2});
  EXPECT_EQ(read("ItemTips", "Owned"), "9") << "some lie in the store";
  // 205 and 206 lie in bag 1 although their rows name the bags 9 and 8, while 207 lies in 17 as
  // its row says. Counting by BagType alone would miss the first two.
  for (auto [item, bag] : {std::pair(205, 1), {206, 1}, {207, 17}}) {
    Tips::showTips({.m_id = own(item, 2, bag)});
    EXPECT_EQ(read("ItemTips", "Owned"), "2") << item;
  }
}

TEST_F(TipsOf, WhoeverGoesOnLeavesTheScreenBelowAndComesBackToIt) {
  table("Item", "ID Name GetWay\n1201 Dust [7]\n1202 Rope [7]");
  table("Jump", "ID OpenAction\n7 182");
  table("SyntItemNew", "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem\n1 1 1 1 1 1202 1 [[1,1201,1]]");
  // The path leads from a recipe to the tips of its product, on to the ways to get it, to tips
  // above those, and from there to the player's screen. Each step relies on the screen that the
  // one before has opened.
  opens({131, 137, 182});
  SynthesisManager::openScreen();
  tick();
  press("SyntheticMainPanel", "Recipe/Product/UIItem/Image1");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "bgBox/Icon/UIItem/Image1");
  EXPECT_FALSE(sees("ItemTips", "Btn_Get")) << "the ways show already";
  // The tips above the ways have to be closed first; the ways must still be there afterwards to be
  // followed.
  press("ItemTips", "Background");
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_TRUE(isOpen("PlayerBasePanel"));
  EXPECT_FALSE(isOpen("SyntheticMainPanel")) << "it would lie above";
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("SyntheticMainPanel"));
}

TEST_F(TipsOf, TheyEndWhenTheirStackLeavesItsBag) {
  int64_t potion = own(201), sword = own(801);
  for (int64_t id : {potion, sword}) {
    std::string_view tips = id == potion ? "ItemTips" : "EquipTips";
    Tips::showTips({.m_id = id});
    // A change elsewhere in the bag must not close the tips, so a rope arrives before the stack
    // itself moves away.
    own(202);
    EXPECT_TRUE(isOpen(tips));
    receive(msg::GS2U_item_bag_transfer{.m_bag_type = 1, .m_ids = {id}, .m_target_bag_type = 2});
    EXPECT_FALSE(isOpen(tips));
  }
  // These tips name an item and no stack, so changes in the bag, even of the same item, mean
  // nothing to them.
  Tips::showTips({.m_itemId = 801});
  own(801);
  EXPECT_TRUE(isOpen("EquipTips")) << "they are of no stack";
}

TEST_F(TipsOf, EquipmentStandsBesideWhatIsWorn) {
  // Bag 9 holds what the player wears. The sword there is of the same slot as the axe, which makes
  // it the second card.
  receive(msg::GS2U_item_bag_change{9, 50, 0, {{1, 801, 1}}, {}});
  // The pairs of ChaStar and Attribute1 belong together by position: quality 4 with 0 stars has
  // the value 70, quality 4 with 1 star has 90. Tips without a star count take the first.
  table("EquipTrade", "ID ChaStar Attribute1\n802 [[4,0],[4,1]] [[2,70],[2,90]]\n");
  Tips::showTips({.m_itemId = 802, .quality = 4});
  EXPECT_NE(read("EquipTips", "TipsNode/Name").find("Axe"), std::string::npos);
  const Node card = headless::findScreen("EquipTips").child("TipsNode"),
             frame = card.child("Frame").children().at(0);
  // The frame is a child of the card and yet has to be drawn beneath it, but still above the
  // screen that carries both.
  EXPECT_GT(headless::widget(card).depth, headless::widget(frame).depth) << "the card stands over its frame";
  EXPECT_GT(headless::widget(frame).depth, headless::findScreen("EquipTips").chain());
  EXPECT_EQ(read("EquipTips", "TipsNode/Sections/0/Lines/0/Value"), "70") << "it comes with that";
  EXPECT_NE(read("EquipTips", "TipsNode2/Name").find("Sword"), std::string::npos);
  // A preview shows what a piece would be like, so it has no card of the worn one beside it.
  Tips::showEquipPreview(802, 4, 1);
  EXPECT_EQ(read("EquipTips", "TipsNode/Sections/0/Lines/0/Value"), "90");
  EXPECT_FALSE(sees("EquipTips", "TipsNode2"));
}

TEST_F(TipsOf, RingsAndOrnamentsHaveTipsOfTheirOwn) {
  table("Item", "ID Name ItemType\n281 Band 28\n282 Signet 28\n421 Charm 42\n");
  table("LordRing", "ID Part\n281 1\n282 1\n");
  receive(msg::GS2U_item_bag_change{18, 50, 0, {{1, 281, 1}}, {}});
  // The ring in bag 18 counts as worn through this message. Both rings have Part 1, so the tips of
  // the Signet set the Band beside it.
  receive(msg::GS2U_LordRingPosUpdate{{{1, 1}}});
  Tips::showTips({.m_itemId = 282});
  EXPECT_NE(read("LordRingTips", "TipsNode2/Name").find("Band"), std::string::npos) << "it is worn there";
  Tips::showTips({.m_id = own(421)});
  EXPECT_NE(read("OrnamentTips", "TipsNode/Name").find("Charm"), std::string::npos);
}

TEST_F(TipsOf, OlderEquipmentSaysHowFarItCanBeRaised) {
  table("Item", "ID Name ItemType DetailedType EquipLevel\n51 Boots 5 8 6\n");
  table("AttributeGrowth", "ID Hp LevelCorr\n10 2 5");
  table("EquipAmbit", "ID Ambit Aptitude\n51 0 3");
  table("teams_base", "ID EquipAddLevel\n1 0");
  table("EquipLevel", "ID Level Hp\n51 0 7");
  text("Text1", "Health");
  // The 3 stars come from the caller's cell, whereas refining and awakening, which it doesn't
  // give, read 0.
  Tips::showTips({.m_itemId = 51, .m_star = 3});
  EXPECT_EQ(
      column("OlderEquipTips", "TipsNode/Facts", ""), "Shoes|Refined: 0|Stars: 3|Awakened: 0 (can't awaken)");
  EXPECT_EQ(read("OlderEquipTips", "TipsNode/Sections/0/Lines/0/Text"), "Health");
}

TEST_F(TipsOf, SkillsTellTheirNextStep) {
  table("Skill", "ID SkillInfo\n7 Burns\n8 Scorches");
  // The next step may be another skill: its text comes from row 8, while the current one stays
  // with row 7. Without a next ID that half of the tips is hidden.
  Tips::showSkillTips({.id = 7, .level = 2, .nextId = 8, .nextLevel = 3});
  EXPECT_EQ(read("SkillTips", "Tip/Desc"), "Burns");
  EXPECT_EQ(read("SkillTips", "Tip/Next/Desc"), "Scorches");
  Tips::showSkillTips({.id = 8});
  EXPECT_FALSE(sees("SkillTips", "Tip/Next"));

  table("SkillCorr", "ID Name\n9 CalmName");
  text("CalmName", "Calm");
  // This kind takes its ID to SkillCorr and not to Skill, and the Name there is a key of the text
  // table.
  Tips::showSkillTips({.kind = ItemDisplay::correction, .id = 9});
  EXPECT_EQ(read("SkillTips", "Tip/Name"), "Calm");
}

}  // namespace
