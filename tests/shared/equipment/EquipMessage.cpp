/*
 * Feeds server messages about the older equipment into the game and checks the piece lookups, the
 * figure, the panels and the requests sent back. The fixture loads its tables, begins a session
 * and tells the player's career and level; a test then mostly sends the whole list with wears and
 * single changes with changes. Places count from 0 in the messages but from 1 in the lookups, so
 * changes(0, 0) empties what pieceWornAt(1) reads. The figure holds item ids, not piece ids.
 */
#include "headless/Equipment.h"
#include "schema/ItemBagMessage.h"
#include "schema/PlayerInfo.h"
#include "shared/artifacts/ArtifactGemManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace OlderPieces;
using msg::EquipmentRecord;

namespace {

EquipmentRecord piece(int64_t id, int64_t itemId, int64_t level = 1) {
  EquipmentRecord piece;
  piece.m_equipmentID = id;
  piece.m_cfgID = itemId;
  piece.m_level = level;
  return piece;
}

struct OlderEquipment : Game {
  OlderEquipment() {
    std::string items =
        "ID Name ItemType DetailedType Character EquipLevel UseParam2\n9001 Thread 2 1 1 0 0\n1201 Scarf 12 "
        "1 2 0 0\n1205 Cape 12 2 "
        "2 0 0\n"
        "1300 Ruby 13 1 2 0 5\n109 \"New sword\" 5 1 3 1 90\n107 \"High sword\" 5 1 3 7 50\n";
    // Items 110 to 180 are one piece for each place, with UseParam2 from 10 to 80. The swords 109
    // and 107 belong to place 1 as well, with 90 and 50, so both outdo 110.
    for (int64_t place = 1; place <= 8; ++place)
      items += str(100 + place * 10, " Piece", place, " 5 ", place, " 3 1 ", place * 10, '\n');
    table("Item", items);
    table("ErrorMessage", "ID ErrorString\n5 \"Not now\"\n");
    table("teams_base", "ID GemExp EquipLevel SuitEquipAddLevel SuitEquipAddQuality\n3 10 50 1 0\n");
    table(
        "EquipAmbit",
        "ID Ambit StarNum NeedItem1 ItemNum1 NeedItem2 ItemNum2 NeedMoney\n1205 0 5 9001 2 0 0 70\n");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1, .m_level = 3});
  }
  // Sends the whole list, with every piece worn except those whose ids are in spare. The place
  // comes from a piece's item, not from its order: item 150 sits at position 4 even as the second
  // one worn.
  void wears(List<EquipmentRecord> pieces, List<int64_t> spare = {}) {
    msg::GS2U_EquipmentList all;
    all.m_equipList = pieces;
    for (const auto& piece : pieces)
      if (std::ranges::find(spare, piece.m_equipmentID) == spare.end())
        all.m_equipIDList.push_back(piece.m_equipmentID);
    receive(all);
  }
  // Position counts from 0, and id 0 takes off what is there. The leading 0 is the error code, so
  // the server has granted the change.
  void changes(int64_t position, int64_t id) { receive(msg::GS2U_ChangePlayerEquip{0, position, id}); }
  static std::set<int64_t>& figure() { return headless::equipment().worn; }
};

TEST_F(OlderEquipment, QualityAndGradeFollowFromTheItemUnlessTheyAreTold) {
  struct Case {
    int64_t itemId, maxGrade, told, toldQuality, grade, quality;
  };
  // A told grade of -1 leaves it to the item: 107, of quality 7, becomes grade 0 and quality 5
  // where its limit is 1, but grade 11 and quality 6 where it is 12. Item 110 stays at grade 0 in
  // spite of the same limit. A told grade 11 lifts the told quality 4 to 6, while grade 10 leaves
  // it.
  for (auto [itemId, maxGrade, told, toldQuality, grade, quality] :
       {Case{107, 1, -1, 0, 0, 5}, Case{107, 12, -1, 0, 11, 6}, Case{110, 12, -1, 0, 0, 3},
        Case{110, 0, 11, 4, 11, 6}, Case{110, 0, 10, 4, 10, 4}}) {
    headless::equipment().maxGrades[itemId] = maxGrade;
    EquipmentRecord sent = piece(1, itemId);
    sent.m_chara = told;
    sent.m_character = toldQuality;
    receive(msg::GS2U_EquipmentUpdate{5, sent});
    EXPECT_EQ(findPiece(1)->m_chara, grade);
    EXPECT_EQ(findPiece(1)->m_character, quality);
  }
}

TEST_F(OlderEquipment, SparePiecesWakeLinksOfWhatIsWorn) {
  table(
      "Fetter",
      "ID Row Param1 Param2 Param3 Name\n110 1 3 130 0 Pair\n110 4 2 7 2 Suit\n120 1 1 3 4 Crowd\n150 1 3 "
      "130 0 No");
  // Pair asks for item 130 and Suit for two items of suit 7. The suit also names 160, but the
  // player has none, so it isn't among the linkable items below.
  table("EquipSuit", "ID Num Item\n7 2 [130,140,140,160,0]");
  opens({53});
  msg::GS2U_EquipmentList all;
  all.m_equipList = {piece(1, 110), piece(2, 120), piece(3, 130), piece(4, 140), piece(5, 150)};
  all.m_equipIDList = {1, 2};
  all.m_fetterEquipIDList = {0, 0};
  receive(all);
  constexpr std::string_view panel = "SoulLinkPanel";
  DungeonWays::SoulLinkPanel.Open();
  EXPECT_EQ(column(panel, "Links/0/Lines", "Text"), "Pair|Suit") << "their numbers may have gaps";
  EXPECT_EQ(RedPoint::linkableItems(), (std::set<int64_t>{130, 140}));
  forgetSent();
  // Bag/1 is piece 4 and Bag/0 piece 3. The second press sends nothing while the first request
  // waits; the refusal ends that wait, so piece 4 can be tried again.
  press(panel, "Bag/1");
  press(panel, "Bag/0");
  EXPECT_EQ(sent<msg::U2GS_FetterEquipAdd>(), (msg::U2GS_FetterEquipAdd{0, 4}));
  EXPECT_TRUE(sentNothing()) << "one after the other";
  receive(msg::GS2U_FetterEquipAdd{.m_errorCode = 5});
  EXPECT_EQ(floatTexts(), "Not now");
  press(panel, "Bag/1");
  // The server has put piece 4 into the second place although the first was asked for, so the next
  // request must go by this list and name place 0.
  receive(msg::GS2U_FetterEquipAdd{.m_fetterEquipIDList = {0, 4}});
  forgetSent();
  EXPECT_FALSE(isOpen("SoulLinkActive"));
  press(panel, "Bag/0");
  EXPECT_EQ(sent<msg::U2GS_FetterEquipAdd>(), (msg::U2GS_FetterEquipAdd{0, 3})) << "the place that is free";
  receive(msg::GS2U_FetterEquipAdd{.m_fetterEquipIDList = {3, 4}});
  EXPECT_EQ(column("SoulLinkActive", "Sections/0/Lines", "Text"), "Pair|Suit|Crowd");
  back();
  EXPECT_FALSE(RedPoint::soulLinksAreRed());
  press(panel, "Bag/0");
  EXPECT_EQ(floatTexts(), "All places are taken.");
  press(panel, "Places/1");
  EXPECT_EQ(sent<msg::U2GS_FetterEquipRemove>().m_index, 1);
  receive(msg::GS2U_FetterEquipRemove{{3, 0}});
  // Passes when the text is found, that is, when an empty place is shown.
  EXPECT_EQ(column(panel, "Places", "Name").find("An empty place") == std::string::npos, false);
  EXPECT_TRUE(isInSoulLink(3) && !isInSoulLink(4));
}

TEST_F(OlderEquipment, PiecesAreFoundByWhatTheyAreAndWhereTheyLie) {
  table("EquipSuit", "ID Num Item\n0 2 [110,130,150]");
  auto graded = [](int64_t id, int64_t itemId, int64_t quality, int64_t level = 1) {
    EquipmentRecord graded = piece(id, itemId, level);
    graded.m_character = quality;
    return graded;
  };
  // Pieces 1 to 3 are worn; 4, 5 and 6 are spare, with qualities 6, 3 and 1 and levels 9, 1 and 5.
  wears(
      {graded(1, 110, 2), graded(2, 130, 4), graded(3, 140, 5), graded(4, 120, 6, 9), graded(5, 120, 3),
       graded(6, 150, 1, 5)},
      {4, 5, 6});
  receive(msg::GS2U_item_bag_change{5, 50, 0, {{1, 110, 1}, {4, 120, 1}, {5, 120, 1}, {6, 150, 1}}, {}});
  headless::equipment().maxStars[140] = 5;
  EXPECT_EQ(firstOfQuality(3), 2);
  EXPECT_EQ(firstOfQuality(7), 0);
  EXPECT_EQ(firstForStars(), 3);
  EXPECT_EQ(countWornOfSuit(1), 2);
  EXPECT_EQ(countWornOfSuit(6), 0) << "nobody wears it";
  EXPECT_EQ(piecesOf(120).size(), 2);
  // Item 110 has 10, so 11 beats it and 10, a tie, doesn't. At place 5 nothing is worn, so even 0
  // wins.
  EXPECT_TRUE(beatsWorn(1, 11) && !beatsWorn(1, 10) && beatsWorn(5, 0));
  auto ids = [](const auto& items) {
    std::string all;
    for (const auto& item : items) all += str(item.m_id);
    return all;
  };
  // By default piece 4 stays out for its quality 6. A limit of 9 lets it in, while the second
  // argument takes out 5. From quality 3 upwards only 4 and 5 remain.
  EXPECT_EQ(ids(spareStacks()), "56");
  EXPECT_EQ(ids(spareStacks({.quality = 9}, {5})), "46");
  EXPECT_EQ(ids(spareStacksFrom({3, 0, 0})), "45");
  EXPECT_EQ(ids(freshStacks(2)), "15") << "worn ones, too";
}

TEST_F(OlderEquipment, OnlyThePlayersOwnPiecesDressTheirFigure) {
  wears({piece(1, 110), piece(2, 150), piece(3, 109)}, {3});
  EXPECT_EQ(figure(), (std::set<int64_t>{110, 150}));
  EXPECT_TRUE(hasBetter(1, 10));
  receive(msg::GS2U_ChangeBattleHeroEquip{0, 2, 0, 3});
  EXPECT_EQ(figure().size(), 2u);
  EXPECT_EQ(wornByWearer().at(2), List<int64_t>{3});
  changes(0, 0);
  EXPECT_EQ(figure(), (std::set<int64_t>{150}));
  EXPECT_FALSE(pieceWornAt(1));
  changes(0, 0);  // nothing is worn there any more
  receive(msg::GS2U_ChangePlayerEquip{5, 4, 0});
  EXPECT_TRUE(isWornByPlayer(2));
}

TEST_F(OlderEquipment, ASoldPieceIsGone) {
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{1, 110, 1}}, {}});
  wears({piece(1, 110), piece(2, 110)}, {1, 2});
  EXPECT_EQ(piecesToSpare().size(), 2);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {}, {1}});
  EXPECT_FALSE(findPiece(1));
  receive(msg::GS2U_DeleteItemBatch{{2}});
  EXPECT_FALSE(findPiece(2));
}

TEST_F(OlderEquipment, AFreshPieceMayTakeOverFromTheOneBefore) {
  wears({piece(1, 110, 6), piece(2, 109)}, {2});
  // The piece taken off is remembered until another goes to the same place; then the player is
  // asked whether that one should take over.
  changes(0, 0);
  changes(0, 2);
  tick(1);
  press("ConfirmUI", "Btn_Sure");
  tick();
  press("SmelterPanel", "Take it over");
  const auto asked = sent<msg::U2GS_EquipInherit>();
  EXPECT_EQ(std::pair(asked.m_fromID, asked.m_toID), std::pair(int64_t{1}, int64_t{2}));
}

TEST_F(OlderEquipment, OfSeveralPiecesEachTakesOverFromItsOwn) {
  for (int64_t from : {1, 3}) {
    wears({piece(1, 110, 6), piece(2, 109), piece(3, 150, 6), piece(4, 150)}, {2, 4});
    for (auto [place, id] : {std::pair(0, 0), {0, 2}, {4, 0}, {4, 4}}) changes(place, id);
    tick(1);
    // The questions come one by one, for place 0 first. One round says yes to the first and no to
    // the second, the other does the reverse, so 1 must pair with 2 and 3 with 4.
    press("ConfirmUI", from == 1 ? "Btn_Sure" : "Btn_Back");
    press("ConfirmUI", from == 3 ? "Btn_Sure" : "Btn_Back");
    tick();
    press("SmelterPanel", "Take it over");
    const auto asked = sent<msg::U2GS_EquipInherit>();
    EXPECT_EQ(std::pair(asked.m_fromID, asked.m_toID), std::pair(from, from + 1));
    receive(msg::GS2U_EquipInherit{});
    tick(1);
  }
}

TEST_F(OlderEquipment, NothingIsTakenOverFromAPieceThatWasSold) {
  wears({piece(1, 110, 6), piece(2, 109)}, {2});
  changes(0, 0);
  receive(msg::GS2U_DeleteItemBatch{{1}});
  changes(0, 2);
  tick(1);
  EXPECT_FALSE(isOpen("ConfirmUI"));
}

TEST_F(OlderEquipment, NothingIsTakenOverFromAPieceThatIsWornAgain) {
  wears({piece(1, 110, 6), piece(2, 120)}, {2});
  changes(0, 0);
  changes(0, 1);
  changes(1, 2);
  tick(1);
  EXPECT_FALSE(isOpen("ConfirmUI"));
}

TEST_F(OlderEquipment, WhatWasPutOnLastIsWhatIsWorn) {
  wears({piece(1, 110), piece(2, 109)}, {2});
  changes(0, 2);  // only then the server tells that the other piece has come off
  EXPECT_EQ(pieceWornAt(1)->m_equipmentID, 2);
  // This belongs to piece 1, which was replaced with no empty place in between; taken literally,
  // it would leave place 1 bare.
  changes(0, 0);
  EXPECT_EQ(pieceWornAt(1)->m_equipmentID, 2);
  EXPECT_FALSE(isWornByPlayer(1));
}

TEST_F(OlderEquipment, MastersGrowWithTheLowestOfEightPieces) {
  using namespace EquipScreens;
  List<EquipmentRecord> all;
  for (int64_t place = 1; place <= 7; ++place) all.push_back(piece(place, 100 + place * 10, 2 + place));
  // Seven pieces aren't enough, so their lowest level, 3, doesn't count and the answer is 1.
  EXPECT_EQ(lowestLevel(strengthening, all), 1);
  wears(all);
  floatTexts();
  openMasters();
  EXPECT_EQ(floatTexts(), "For this you have to wear 8 pieces of equipment.");
  all.push_back(piece(8, 180, 9));
  // With eight, the lowest level is 3, and row 3 of teams_base has 1 for SuitEquipAddLevel and 0
  // for SuitEquipAddQuality.
  EXPECT_EQ(masterLevel(strengthening, all), 1);
  EXPECT_EQ(masterLevel(grades, all), 0);
  wears(all);
  EXPECT_EQ(lowestPiece(), 1);
  strengthenAt(1);
  tick();
  press("EquipUpgradePanel", "Buttons/0");
  press("EquipMasterPanel", "Btn_Quit");
  tick();
  press("EquipUpgradePanel", "Btn_Quit");

  receive(msg::GS2U_SuitAddLevel{1, 2});  // the master's level has fallen
  EXPECT_FALSE(isOpen("MasterUpShow"));
  receive(msg::GS2U_SuitAddLevel{2, 1});
  // Both rises wait in line: the second shows only after the first is closed.
  receive(msg::GS2U_SuitAddQuality{4, 3});
  tick();
  EXPECT_EQ(read("MasterUpShow", "Level"), "2");
  press("MasterUpShow", "Btn_Close");
  tick(1);
  EXPECT_EQ(read("MasterUpShow", "Level"), "4");
  press("MasterUpShow", "Btn_Close");
}

TEST_F(OlderEquipment, TasksLeadToThePieceToWorkOn) {
  int back = 0;
  EquipScreens::strengthenAt(1, [&] { ++back; });
  tick();
  EXPECT_TRUE(isOpen("EquipPanel"));  // the player has no older equipment at all
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
  wears({piece(1, 110, 3), piece(2, 120, 9), piece(3, 130, 12)});
  // Levels 3 and 9 are both below 10; piece 2 with 9, the nearest to the goal, is opened.
  EquipScreens::strengthenBelow(10, [&] { ++back; });
  tick();
  EXPECT_EQ(read("EquipUpgradePanel", "Sections/0/Note"), "9");
  receive(msg::GS2U_EquipAddLevel{0, 2});
  receive(msg::GS2U_EquipmentUpdate{5, piece(2, 120, 10)});
  tick();
  EXPECT_EQ(read("EquipUpgradePanel", "Sections/0/Note"), "10");
  press("EquipUpgradePanel", "Btn_Quit");
  EXPECT_EQ(back, 2);
  EquipScreens::strengthenBelow(3, [&] { ++back; });  // no piece is below that: the player chooses one
  tick();
  press("EquipUpgradePanel", "Buttons/2");
  tick();
  EXPECT_EQ(read("EquipUpgradePanel", "Sections/0/Note"), "12");
  press("EquipUpgradePanel", "Btn_Quit");
  EXPECT_EQ(back, 3);
  EquipScreens::refineAt(4);  // nothing is worn there
  tick();
  EXPECT_TRUE(isOpen("PlayerEquipPanel"));
}

TEST_F(OlderEquipment, AFashionCoversThePieceBelow) {
  msg::GS2U_EquipmentList all;
  all.m_equipList = {piece(2, 150)};
  all.m_equipIDList = {2};
  all.m_fashionList = {piece(20, 1205)};
  all.m_fashionUseList.resize(1);
  all.m_fashionUseList[0].m_career = 1;
  all.m_fashionUseList[0].m_fashionIDList = {0, 20};
  all.m_gemList = {piece(30, 1300, 3)};
  all.m_gemList[0].m_exp = 40;
  receive(all);
  EXPECT_TRUE(figure().contains(1205));
  // Taken out by hand, so that finding 150 at the end proves that removing the fashion puts it
  // back.
  figure().erase(150);
  // Concerns another career than the player's present one.
  receive(msg::GS2U_ChangePlayerFashion{0, 2, 1, 0});
  EXPECT_TRUE(figure().contains(1205));
  receive(msg::GS2U_ChangePlayerFashion{0, 1, 1, 0});
  EXPECT_EQ(figure(), (std::set<int64_t>{150}));

  // GemExp 10 times the ruby's UseParam2 of 5, plus the 40 told, makes 90.
  EXPECT_EQ(ArtifactGemManager::expOf(30), 90);
  EXPECT_FALSE(OlderFashions::canRaiseAny());
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{9, 9001, 2}}, {}});
  EXPECT_TRUE(OlderFashions::canRaiseAny());
}

}  // namespace
