/*
 * Checks how dragons' pieces are worn, strengthened, collected and broken down, both by asking the
 * manager directly and by pressing nodes on its screens. The fixture brings the tables and four
 * open places. A test then puts spare pieces into bag 42, or used ones into bag 43, where a place
 * finds them by uid. A press only yields a request, so a test that needs its effect feeds the
 * server's push itself. A place is written as its use, its dragon, a third number and its
 * position.
 */
#include "features/dragonfire/DragonFireEquipManager.h"
#include "tests/Game.h"

using namespace DragonFireEquipManager;

namespace {

// There are two dragons. Items 1 and 2 fit the first dragon's first place, 3 fits the second place of any
// dragon, 4 is no piece, and 5 fits a place that isn't open.
struct DragonFire : InGame {
  DragonFire() {
    // DetailedType is matched with the position and Order with the dragon, where 0 fits either
    // one. DetailedType3 counts the stars and Character is the quality. So item 3, with 2 and 0,
    // fits position 2 of both dragons.
    table(
        "Item",
        "ID DetailedType DetailedType2 DetailedType3 Order Character BagType ItemType\n"
        "1 1 1 1 1 3 42 56\n2 1 1 2 1 4 42 56\n3 2 1 1 0 3 42 56\n4 0 0 0 0 1 42 2\n5 3 1 1 1 3 42 56");
    // Only item 2 has a StoreAttribute, and a piece needs one to be collected.
    table(
        "LongyanEquipBase",
        "ID DecomposeItem BaseAttribute StoreAttribute\n1 [[2,40,5]] [1] []\n2 [[2,40,9]] [2] [2]\n3 "
        "[[2,40,5]] [1] []");
    // A row is found by the attribute's ID and the piece's Order. Item 3 has Order 0, so attribute
    // 1 needs a row for that too.
    table(
        "LongyanEquipAttri",
        "ID Order Attribute StarScore\n1 0 [[1,10]] 10\n1 1 [[1,10]] 10\n2 1 [[1,30]] 30");
    table("LongyanEquipType", "Type Pos\n1 1\n1 2\n2 2");
    table("LongyanEquipSuit", "TypeID1 TypeID2 Quality Number Attribute\n1 1 3 2 [[3,5]]\n1 1 4 2 [[3,9]]");
    table(
        "LongyanSoul",
        "TypeID Level LevelLimit UpConditions UpConsumption SoulAttri\n"
        "1 0 1 [1,90] [39,5] []\n2 0 1 [] [39,5] []\n2 1 1 [] [] [[1,9]]");
    // Position 1 of the second dragon is absent here and therefore counts as closed.
    receive(msg::GS2U_dragon_flame_push_pos_info{
        {{EquipOn, 1, 1, 1}, {EquipOn, 1, 1, 2}, {EquipOn, 2, 1, 2}, {Collect, 1, 1, 1}}});
  }
  void holds(int64_t bag, List<msg::BagItemRecord> pieces) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, pieces, {}});
  }
};

TEST_F(DragonFire, PiecesFitTheirDragonAndPlace) {
  holds(42, {{11, 1, 1}, {12, 2, 1}, {13, 3, 1}});
  // Both pieces fit, and the better one comes first.
  EXPECT_EQ(fittingPieces({EquipOn, 1, 1, 1})[0].m_uid, 12);
  EXPECT_EQ(fittingPieces({EquipOn, 2, 1, 2}).size(), 1);
  EXPECT_EQ(fittingPieces({Collect, 1, 1, 1}).size(), 1);  // only item 2 can be collected
  EXPECT_FALSE(hasRedDot({EquipOn, 2, 1, 1}));             // this place isn't open
  EXPECT_TRUE(isAnyRed());
}

TEST_F(DragonFire, SuitsCountTheirBestQuality) {
  // One piece has quality 4 and the other 3. A suit needs two pieces, and only quality 3 is
  // reached by both, so that row counts.
  holds(43, {{11, 2, 1}, {13, 3, 1}});
  receive(msg::GS2U_dragon_flame_push_pos_info{{{EquipOn, 1, 1, 1, 11}, {EquipOn, 1, 1, 2, 13}}});
  // ASSERT ends the test if there is no suit, as the next line would read from an empty list.
  ASSERT_EQ(activeSuits().size(), 1);
  EXPECT_EQ(activeSuits()[0].quality, 3);
  // Item 2 gives 30 of attribute 1 and item 3 gives 10.
  EXPECT_EQ(wornAttributes()[1], 40);
  EXPECT_TRUE(collectedAttributes().empty());
}

TEST_F(DragonFire, PlacesBecomeStrongerUpToTheirLimit) {
  table(
      "LongyanEquipStr",
      "ID Lv StrengthAttribute NeedExp\n1 1 [[1,6]] [[2,40,3]]\n1 2 [[1,14]] [[2,40,7]]\n1 3 [] []");
  // Takes the place of the fixture's table, which has no limits or opening levels.
  table(
      "LongyanEquipType",
      "Type Pos TypeUnlock PosUnlock StrLimit\n1 1 50 [] 2\n1 2 50 [] 9\n1 3 50 [[1,85]] 9\n3 1 95 [] 9");
  constexpr std::string_view screen = "DragonFireEquipPanel";
  openDragonFire(Strength);
  tick();
  // The first level costs [2,40,3], which is 3 of money 40, so 2 are not enough.
  money(40, 2);
  press(screen, "Strength/Btn_Up");
  EXPECT_TRUE(sentNothing());
  money(40, 3);
  press(screen, "Places/1");
  press(screen, "Strength/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_dragon_flame_strengthen>().m_pos, 2);
  // Position 1 gets strength 2 and position 2 strength 1, both without a piece. Strength counts
  // even so: 14 + 6 = 20. Position 1 is then full by its StrLimit of 2, although LongyanEquipStr
  // goes on to level 3.
  receive(msg::GS2U_dragon_flame_push_pos_info{{{EquipOn, 1, 1, 1, 0, 2}, {EquipOn, 1, 1, 2, 0, 1}}});
  EXPECT_EQ(wornAttributes()[1], 20);
  EXPECT_TRUE(nextStrength({EquipOn, 1, 1, 1}).isFull());
  EXPECT_EQ(closedPlaces(1)[0].atLevel, 85);
  // Dragon 3 opens at the TypeUnlock of its row. Dragon 1 has open places already and gives 0, not
  // the 50 in its rows.
  EXPECT_EQ(openingLevelOf(3), 95);
  EXPECT_EQ(openingLevelOf(1), 0);
}

TEST_F(DragonFire, SoulsRiseWithinTheirLimits) {
  money(39, 5);
  EXPECT_FALSE(nextSoul(1).can());  // it needs a player of level 90
  EXPECT_TRUE(nextSoul(2).can());
  openSouls();
  EXPECT_FALSE(read("DragonFireEqSoulPanel", "List/1/Needs").empty());
  // List/1 is soul 2, which has no UpConditions but costs 5 of money 39.
  money(39, 4);
  press("DragonFireEqSoulPanel", "List/1/Btn_Up");
  EXPECT_TRUE(sentNothing());
  money(39, 5);
  press("DragonFireEqSoulPanel", "List/1/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_dragon_flame_spell_up>().m_soul, 2);
  // Level 1 is the LevelLimit of soul 2.
  receive(msg::GS2U_dragon_flame_push_soul_info{{{2, 1}}});
  EXPECT_TRUE(nextSoul(2).isFull());
}

TEST_F(DragonFire, AnOpenPlaceTakesWhatCanBeCollected) {
  text("DragonFire_Collect", "Collect");
  text("DragonFire_TakeOut", "Take out");
  text("DragonFire_BagFull", "Full");
  text("LongYanText58", "{0} is closed");
  text("LongYanSoulType2", "Blue");
  table("BagLimit", "ID NumBase\n42 2");
  holds(42, {{11, 2, 1}, {12, 1, 1}});
  openCollection();
  EXPECT_EQ(read("DragonFireEqCollectPanel", "List/3/2/Name"), "Place 2");
  press("DragonFireEqCollectPanel", "List/3/1");
  EXPECT_EQ(floatTexts(), "Blue is closed");
  EXPECT_FALSE(sees("DragonFireEqCollectPanel", "Pieces"));
  press("DragonFireEqCollectPanel", "List/0/1");
  // A bag change while the pieces are listed must not lose the chosen place. Item 4 is no piece,
  // so piece 11 stays in cell 0.
  holds(42, {{13, 4, 5}});
  press("DragonFireEqCollectPanel", "Pieces/Grid/0/Icon/UIItem/Image1");  // the place is still chosen
  press("DragonFireEquipTips", "Collect");
  const auto puts = sent<msg::U2GS_dragon_flame_equip>();
  EXPECT_EQ(
      std::tuple(puts.m_op, puts.m_used_type, puts.m_soul_type, puts.m_uid), std::tuple(1, Collect, 1, 11));
  // This answer is a refusal, so the list of pieces stays. The empty answer further down closes
  // it, after piece 11 has moved to bag 43 and the place names it.
  receive(msg::GS2U_dragon_flame_equip_ret{{1}});
  EXPECT_TRUE(sees("DragonFireEqCollectPanel", "Pieces"));
  receive(msg::GS2U_item_bag_transfer{.m_bag_type = 42, .m_ids = {11}, .m_target_bag_type = 43});
  receive(msg::GS2U_dragon_flame_push_pos_info{{{Collect, 1, 1, 1, 11}}});
  receive(msg::GS2U_dragon_flame_equip_ret{});
  EXPECT_TRUE(sees("DragonFireEqCollectPanel", "Sum"));
  EXPECT_EQ(collectedAttributes()[1], 30);

  press("DragonFireEqCollectPanel", "List/0/1");  // lists the pieces that could take its place
  EXPECT_FALSE(isOpen("DragonFireEquipTips"));
  // Reading the texts also clears them, so the loop sees only its own.
  floatTexts();
  // In the first round 12 and 13 fill both slots that BagLimit gives bag 42, so the piece can't
  // come out. The round ends by removing 13, and the second one has room and sends the request.
  for (auto told : {"Full", ""}) {
    press("DragonFireEqCollectPanel", "List/0/1/Icon/UIItem/Image1");
    EXPECT_FALSE(sees("DragonFireEquipTips", "TipsNode/Worn"));
    press("DragonFireEquipTips", "Take out");
    EXPECT_EQ(floatTexts(), told);
    receive(msg::GS2U_item_bag_change{42, 100, 0, {}, {13}});
  }
  EXPECT_EQ(sent<msg::U2GS_dragon_flame_equip>().m_uid, 11);
}

TEST_F(DragonFire, OthersPiecesTellTheirScoreAndAreComparedWithNothing) {
  text("AutoExport2365", "{0}");
  holds(43, {{11, 1, 1}});
  receive(msg::GS2U_dragon_flame_push_pos_info{{{EquipOn, 1, 1, 1, 11}}});
  // Attribute 2 scores 30, and attribute 1 from m_rand_prop adds 10 at Order 1, which makes 40.
  // The player wears piece 11 in the same place, but it must not appear beside another player's
  // piece.
  showTips({.m_uid = 900, .m_cfg_id = 2, .m_rand_prop = {1}}, {}, true, true);
  EXPECT_EQ(read("DragonFireEquipTips", "TipsNode/Facts/1"), "40");
  EXPECT_FALSE(sees("DragonFireEquipTips", "TipsNode2"));
}

TEST_F(DragonFire, WhatIsNoPieceOrHasNoPlaceIsntWorn) {
  text("LongYanText58", "{0} is closed");
  text("LongYanSoulType1", "Red");
  text("Talisman_text23", "Wear");
  holds(42, {{11, 4, 5}, {12, 5, 1}});
  openDragonFire();
  tick();
  // Item 4 gets the plain item tips. Piece 12 gets those for pieces, but position 3 is closed, so
  // Wear only tells that.
  press("DragonFireEquipPanel", "Grid/0/Icon/UIItem/Image1");
  EXPECT_FALSE(isOpen("DragonFireEquipTips"));
  EXPECT_TRUE(isOpen("ItemTips"));
  back();
  press("DragonFireEquipPanel", "Grid/1/Icon/UIItem/Image1");
  press("DragonFireEquipTips", "Wear");
  EXPECT_EQ(floatTexts(), "Red is closed");
  EXPECT_TRUE(sentNothing());
}

TEST_F(DragonFire, AnEmptyPlaceTakesTheBestOrTellsWhereToGetOne) {
  text("GainWayPanel_NoPiece", "None");
  openDragonFire();
  tick();
  press("DragonFireEquipPanel", "Places/0");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  back();
  // With two fitting pieces the press asks for the better one. The second press comes before an
  // answer and must send nothing.
  holds(42, {{11, 1, 1}, {12, 2, 1}});
  press("DragonFireEquipPanel", "Places/0");
  press("DragonFireEquipPanel", "Places/0");
  EXPECT_EQ(sent<msg::U2GS_dragon_flame_equip>().m_uid, 12);
  EXPECT_TRUE(sentNothing());
  // No row of Item has 2 as its DetailedType2, so no piece could fill this place and a text
  // appears instead of GainWayPanel.
  receive(msg::GS2U_dragon_flame_push_pos_info{{{EquipOn, 1, 2, 1}}});
  press("DragonFireEquipPanel", "Places/2");
  EXPECT_EQ(floatTexts(), "None");
}

TEST_F(DragonFire, OnlySparePiecesGoByThemselves) {
  holds(43, {{11, 2, 1}});
  receive(msg::GS2U_dragon_flame_push_pos_info{{{EquipOn, 1, 1, 1, 11}}});
  holds(42, {{12, 1, 1}, {13, 3, 1}, {14, 2, 1}});  // 12 is worse, 13 fits an empty place, 14 has two stars
  openBreakDown();
  press("DragonFireEqResolvePanel", "Btn_Resolve");
  EXPECT_EQ(sent<msg::U2GS_dragon_flame_decompose>().m_uids, (List<int64_t>{12}));
}

}  // namespace
