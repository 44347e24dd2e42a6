#include "shared/equipment/EquipManager/EquipManager.h"

#include "host/Items.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/start/SessionManager.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

using namespace EquipManager;

namespace {

struct Equipment : Game {
  Equipment() {
    table(
        "Item",
        "ID Name ItemType DetailedType DetailedType3 Character Order Level\n"
        "101 Stick 8 1 1 1 1 1\n102 Sword 8 1 1 3 2 50\n103 Staff 8 1 2 3 1 1\n501 Coat 8 5 1 2 1 1\n601 "
        "Belt 8 6 1 2 1 1\n"
        "1101 Eye 8 11 1 2 1 1\n2801 Band 28 1 0 2 1 1\n9 Dust 0 0 0 1 0 0\n");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1, .m_level = 20});
    forgetSent();
  }
  // Puts items into a bag, and tells the quality of each piece: here that of its item.
  void holds(int64_t bag, List<BagItemRecord> items) {
    msg::GS2U_EqUpdate told;
    for (const auto& item : items)
      told.m_eqs.push_back(
          {.m_equid = item.m_id,
           .m_cfg_id = item.m_cfg_id,
           .m_character = ScriptCallHost::GetItemPinzhi(item.m_cfg_id)});
    receive(told);
    come(bag, items);
  }
  void come(int64_t bag, List<BagItemRecord> items) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, items, {}});
  }
  void gains(msg::EquipPiece piece) {
    msg::GS2U_GetSthDialog gains;
    gains.m_eqs = {piece};
    receive(gains);
  }
};

TEST_F(Equipment, APieceIsAsTheServerToldIt) {
  gains({.m_equid = 1, .m_cfg_id = 101, .m_character = 5, .m_star = 2, .m_rand_prop = {{7, 40, 3, 12}}});
  EXPECT_FALSE(pieceOf(1));  // it isn't in the bag yet
  gains({.m_equid = 4, .m_cfg_id = 102});
  come(1, {{1, 101, 1}, {2, 101, 1, 1}, {3, 9, 5}});
  EXPECT_EQ(pieceOf(1)->m_character, 5);
  EXPECT_FALSE(pieceOf(2));
  EXPECT_EQ(pieceToShow(2)->m_character, 1);
  EXPECT_EQ(pieceToShow(2)->m_bind, 1);
  EXPECT_FALSE(pieceOf(3));  // its item isn't equipment
  EXPECT_EQ(pieceScore(*pieceOf(1)), baseScore(101, 5, 2) + 12);
  receive(msg::GS2U_item_bag_transfer{0, 1, {1}, 9});
  EXPECT_TRUE(isWorn(1));
  EXPECT_EQ(positionOf(1)->m_pos, 1);
  EXPECT_EQ(wornScore(1), pieceScore(*pieceOf(1)));
  EXPECT_EQ(equipmentAttributes()[7], 40);
  receive(msg::GS2U_item_bag_transfer{0, 9, {1}, 1});
  EXPECT_FALSE(isWorn(1));
  EXPECT_EQ(wornScore(1), 0);
  EXPECT_FALSE(positionOf(1));
}

TEST_F(Equipment, ThePlayerWearsTheBestThatFits) {
  holds(1, {{1, 101, 1}, {2, 102, 1}, {3, 103, 1}, {5, 501, 1}});
  EXPECT_EQ(bestPieces(), (List<int64_t>{1, 5}));  // the sword needs a higher level, the staff another career
  wear(2);
  wear(3);
  EXPECT_EQ(floatTexts(), "You have to be at level 50 to wear this.|This is for another career.");
  EXPECT_TRUE(sentNothing());
  EquipPanel.Open();
  tick();
  press("EquipPanel", "Btn_WearAll");
  auto request = sent<msg::U2GS_item_bag_transfer>();
  EXPECT_EQ(request.m_ids, (List<int64_t>{1}));
  EXPECT_EQ(request.m_target_bag_type, 9);
}

TEST_F(Equipment, WhatNobodyHasToldIsNeitherTakenOffNorUsedUp) {
  setSmeltingSetting(highestQuality, 7);
  come(9, {{10, 501, 1}});
  holds(1, {{5, 501, 1}, {7, 601, 1}});  // a coat and a belt; no belt is worn yet
  come(1, {{1, 101, 1}, {28, 2801, 1}});
  EXPECT_EQ(bestPieces(), List<int64_t>{7});
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{28}));  // not the coat: the worn one, not told yet, may be worse
  // After each login the server tells all pieces again.
  receive(msg::GS2U_EqUpdate{
      {{.m_equid = 10, .m_cfg_id = 501, .m_character = 6},
       {.m_equid = 1, .m_cfg_id = 101, .m_character = 7}}});
  EXPECT_EQ(bestPieces(), (List<int64_t>{1, 7}));
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{5, 28}));
}

TEST_F(Equipment, SmeltingKeepsWhatIsBetterThanTheWornPiece) {
  holds(9, {{10, 501, 1}});
  holds(1, {{1, 101, 1}, {3, 103, 1}, {5, 501, 1}, {11, 1101, 1}, {28, 2801, 1}, {9, 9, 5}});
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{3, 5, 28}));
  setSmeltingSetting(highestQuality, 2);
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{5, 28}));
  setSmeltingSetting(highestQuality, 0);
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{28})) << "only of orders and stars does it let all go";
  setSmeltingSetting(highestQuality, 7);
  openSmelting();
  press("EquipAlchemyPanel", "Quality");
  EXPECT_EQ(smeltingSetting(highestQuality), 1);
  press("EquipAlchemyPanel", "Quality");
  press("EquipAlchemyPanel", "Grid/0/Icon/UIItem/Image1");  // the player adds the stick
  press("EquipAlchemyPanel", "Grid/2/Icon/UIItem/Image1");  // and takes out the coat
  holds(1, {{9, 9, 6}, {6, 501, 1}});                       // another coat arrives, which nobody has chosen
  press("EquipAlchemyPanel", "Btn_Smelt");
  EXPECT_EQ(sent<msg::U2GS_EqFade>().m_equids, (List<int64_t>{1, 28}));
  receive(msg::GS2U_EqFadeRet{});
  EXPECT_EQ(floatTexts(), "Smelting gave 10 experience.");
  receive(msg::GS2U_EqFadeRet{});  // an answer to somebody else's request
  EXPECT_EQ(floatTexts(), "");

  std::string heard;
  auto hears = [&](bool went) { heard += went ? "+" : "-"; };
  smelt({9}, hears);  // dust, which can't be smelted
  EXPECT_EQ(heard, "-");
  smelt({1}, hears);
  smelt({28}, hears);  // while the first request waits for its answer
  EXPECT_EQ(heard, "--");
  receive(msg::GS2U_EqFadeRet{.m_err_code = 3});
  EXPECT_EQ(heard, "---");
  smelt({28}, hears);
  receive(msg::GS2U_EqFadeRet{});
  EXPECT_EQ(heard, "---+");
  smelt({28}, hears);
  tick(11);
  EXPECT_EQ(heard, "---+-") << "no answer came";
}

TEST_F(Equipment, SmeltingKeepsWhatThePlayerHasSetMeanwhile) {
  holds(1, {{3, 103, 1}, {28, 2801, 1}});
  setSmeltingSetting(highestQuality, 7);
  openSmelting();
  const WayBack way = wayFrom("EquipAlchemyPanel");
  way.leave();
  openSmelting();
  press("EquipAlchemyPanel", "Quality");
  press("EquipAlchemyPanel", "Quality");
  press("EquipAlchemyPanel", "Btn_Quit");
  way.back();
  press("EquipAlchemyPanel", "Btn_Smelt");
  EXPECT_EQ(sent<msg::U2GS_EqFade>().m_equids, (List<int64_t>{28}));
}

TEST_F(Equipment, RecipesTakeLoosePiecesThatSmeltingKeeps) {
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem IsShowRed\n"
      "2 1 1 1 1 102 1 [[2,0,1,1,0,1,3,1],[2,0,1,1,0,1,3,1]] 1\n");
  table("EquipBase", "ID Order Occupation\n103 1 1\n");
  holds(1, {{3, 103, 1}, {4, 103, 1}});
  gains({.m_equid = 3, .m_cfg_id = 103, .m_character = 3, .m_star = 1});
  EXPECT_EQ(piecesToSmelt(), (List<int64_t>{4}));  // the recipe needs a star, which piece 4 lacks
  auto slots = SynthesisManager::piecesFor(SynthesisManager::recipes()[0]);
  ASSERT_EQ(slots.size(), 2);
  EXPECT_EQ(slots[0].id, 3);
  EXPECT_EQ(slots[1].id, 0);  // there is no second piece with a star
}

}  // namespace
