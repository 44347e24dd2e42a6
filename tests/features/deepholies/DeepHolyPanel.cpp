/*
 * Plays the screens of the deep holies against made-up tables and server messages, then checks
 * what the client sends, shows or marks with a red dot. Each test gets a fresh fixture, whose
 * constructor fills the tables and unlocks holy 1 only. From there a test feeds bags and places
 * through receive, opens the panel and presses its nodes by path. Nodes count from 0 and places
 * from 1, so Places/0 is place 1.
 */
#include "features/deepholies/DeepHolyManager.h"
#include "headless/Screens.h"
#include "screens/detours.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"

using namespace DeepHolyManager;

namespace {

// The digits of a piece are its place, rank and star: 121 fits the first place and has rank 2 and one star.
// Those from 1000 on only fit the second holy.
struct DeepHoly : InGame {
  DeepHoly() {
    std::string items = "ID DetailedType DetailedType2 DetailedType3 Order BagType ItemType\n";
    std::string equips = "ID Exp Attr1 Score\n";
    for (int64_t holy : {0, 1000})
      for (int64_t place : {1, 2, 5})
        for (int64_t rank : {1, 2, 3})
          for (int64_t star : {1, 2}) {
            // For example, 1000 + 100 + 10 + 2 gives 1112: second holy, place 1, rank 1, two
            // stars. Its Score is 12, and a higher rank outweighs the stars, as 21 beats 12.
            const int64_t id = holy + place * 100 + rank * 10 + star;
            items += str(id, " ", place, " ", rank, " ", star, " ", holy ? 2 : 0, " 61 60\n");
            equips += str(id, " 10 [[1,5]] ", rank * 10 + star, "\n");
          }
    // Item 500 is no piece. The first row of DeepHolyEquipAdvance asks for two of it.
    table("Item", items + "500 234 0 0 0 1 2");
    table("DeepHolyEquip", equips);
    table("DeepHolyBase", "ID name Rank Grade UnlockRand\n1 Cup 1 1 0\n2 Lamp 1 1 100");
    table(
        "DeepHolyEquipAdvance",
        "Type Rank Star StarMax NeedExp EvolveItem StarWeight\n1 1 1 2 25 [[500,2]] [[9,112]]\n"
        "1 1 2 2 25 [] [[9,121]]\n2 1 1 2 25 [] [[9,212]]");
    opens({562});
    ServerSwitchManager::setSwitch(517, true);
    // The 50 stays below the UnlockRand of 100 in Lamp's row. PlacesStayWithTheirHoly raises it to
    // 120.
    receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 50}}});
  }
  void holds(int64_t bag, List<msg::BagItemRecord> pieces) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, pieces, {}});
  }
  // Bag 62 holds the worn pieces. The piece goes in first, since the place names it only by its
  // uid. A call changes just this one place, so several calls add up.
  void wears(int64_t holy, int64_t place, int64_t uid, int64_t item, int64_t exp = 0) {
    holds(62, {{uid, item, 1}});
    receive(msg::GS2U_DeepHolyPosSync{holy, {{.m_pos = place, .m_item_uid = uid, .m_exp = exp}}});
  }
  void open(int64_t page = Bag) {
    openScreen(1, 1, page);
    tick();
  }
  void pressCell(std::string_view grid, int64_t index) {
    press("DeepHolyMainPanel", str(grid, "/", index, "/Icon/UIItem/Image1"));
  }
};

TEST_F(DeepHoly, AnEmptyPlaceTakesTheBestThatFits) {
  EXPECT_FALSE(isAnyRed());
  holds(61, {{1, 111, 1}, {2, 112, 1}, {3, 121, 1}, {4, 1112, 1}, {5, 212, 1}});
  EXPECT_TRUE(isAnyRed());
  open();
  // Two presses without an answer in between must send one request. sent takes its message away,
  // so sentNothing would still notice a second one.
  press("DeepHolyMainPanel", "Places/0");
  press("DeepHolyMainPanel", "Places/0");
  // Piece 1 has fewer stars. The others fit another rank, holy or place.
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipOp>().m_item_uid, 2);
  EXPECT_TRUE(sentNothing());
}

TEST_F(DeepHoly, PlacesStayWithTheirHoly) {
  wears(2, 1, 9, 1111);  // holy 2 is locked
  EXPECT_FALSE(spotAt(2, 1).piece);
  wears(1, 1, 1, 111, 7);
  // This sync comes after the place and must not wipe its exp. Its 120 also passes the UnlockRand
  // of 100, so holy 2 can be unlocked.
  receive(msg::GS2U_DeepHolySync{{{1, 2, 1, 120}}});
  EXPECT_EQ(spotAt(1, 1).place.m_exp, 7);
  EXPECT_TRUE(canUnlock(holyOf(2)));
  EXPECT_NE(chatLink(1).find("},{m_holy_id=1,"), std::string::npos);
}

TEST_F(DeepHoly, APieceAdvancesOnceItHasAllItNeeds) {
  // Piece 111 needs 25 exp and two of item 500. The steps miss each by one in turn: 24 exp first,
  // one item later.
  wears(1, 1, 1, 111, 24);
  own(500, 2);
  EXPECT_FALSE(hasRedDot(spotAt(1, 1), Dot::Advance));
  wears(1, 1, 1, 111, 25);
  EXPECT_TRUE(hasRedDot(spotAt(1, 1), Dot::Advance));
  own(500, 1);
  EXPECT_FALSE(hasRedDot(spotAt(1, 1), Dot::Advance));
  wears(1, 1, 1, 112, 25);  // the next piece would have a higher rank than the holy
  EXPECT_FALSE(hasRedDot(spotAt(1, 1), Dot::Advance));
  // The button can be pressed without a red dot and then tells the reason.
  text("DeepHoly_Text23", "Rank");
  open(Absorb);
  press("DeepHolyMainPanel", "Fade/Btn_Advance");
  EXPECT_EQ(floatTexts(), "Rank");
}

TEST_F(DeepHoly, WhatIsChosenForOnePlaceIsNeverAbsorbedByAnother) {
  wears(1, 1, 1, 111);
  wears(1, 2, 2, 211);
  holds(61, {{3, 111, 1}, {4, 111, 1}, {5, 121, 1}, {6, 211, 1}});
  text("DeepHoly_Text10", "Better");
  open(Absorb);
  // Choosing this cell by hand raises a question, and Btn_Select then adds the rest. Pieces 3, 4
  // and 5 belong to place 1 and bring 10 exp each, hence 30 of the 25 needed. Piece 6 belongs to
  // place 2 and stays out.
  pressCell("Fade/Grid", 0);
  tick();
  press("NewConfirm", "OK");
  press("DeepHolyMainPanel", "Fade/Btn_Select");
  // Hiding the panel and showing it again must keep the choice.
  detours::cover(0);
  detours::uncover();
  EXPECT_EQ(read("DeepHolyMainPanel", "Fade/Exp").substr(0, 5), "30/25");
  headless::findScreen("DeepHolyMainPanel").child("FadePage/Fade/Pieces/0").setPosition({.x = 7});
  press("DeepHolyMainPanel", "Places/1");
  EXPECT_EQ(headless::findScreen("BagFlyPanel").children().at(0).position().x, 7)
      << "the piece flies to its place on the page";
  tick(0.4);
  EXPECT_FALSE(isOpen("BagFlyPanel"));
  // Changing the place dropped the choice, so nothing is absorbed until Btn_Select picks piece 6,
  // the only spare one for place 2.
  press("DeepHolyMainPanel", "Fade/Btn_Fade");
  EXPECT_TRUE(sentNothing());
  press("DeepHolyMainPanel", "Fade/Btn_Select");
  press("DeepHolyMainPanel", "Fade/Btn_Fade");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipFade>().m_item_uids, (List<int64_t>{6}));
  press("DeepHolyMainPanel", "Places/0");
  press("DeepHolyMainPanel", "Fade/Btn_Select");
  press("DeepHolyMainPanel", "Places/2");  // an empty place
  press("DeepHolyMainPanel", "Places/0");
  EXPECT_EQ(read("DeepHolyMainPanel", "Fade/Exp"), "0/25");  // nothing is chosen any more
}

TEST_F(DeepHoly, AJumpLeadsToTheNextStage) {
  table("Jump", "ID OpenAction Pram1\n1 562 1\n2 562 3");
  UIJumpManager::jumpTo(1);
  tick();
  tick();  // the first screen opens the second one
  EXPECT_TRUE(isOpen("DeepHolyMainPanel") && isOpen("DeepHolyUpPanel"));
  press("DeepHolyUpPanel", "Btn_Quit");
  wears(1, 1, 1, 111);
  UIJumpManager::jumpTo(2);
  tick();
  EXPECT_TRUE(sees("DeepHolyMainPanel", "CastPage/Piece"));
}

TEST_F(DeepHoly, APieceGoesToItsOwnHoly) {
  receive(msg::GS2U_DeepHolySync{{{2, 2, 1, 50}}});
  wears(2, 1, 1, 121);
  holds(61, {{2, 1112, 1}});
  // The panel opens on holy 1, yet 1112 fits only holy 2. The request must take its holy from the
  // piece, and the visit moves there once the server agrees.
  open();
  pressCell("Grid", 0);
  press("DeepHolyEquipTips", "Wear");
  EXPECT_TRUE(sentNothing());  // a question first, as the worn piece has a higher rank
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipOp>().m_holy_id, 2);
  receive(msg::GS2U_DeepHolyEquipOpRet{{.m_holy_id = 2, .m_pos = 1, .m_op = 1}});
  EXPECT_EQ(visit().holy, 2);
}

TEST_F(DeepHoly, TheLastPlaceStaysOffThePagesOfGrowth) {
  wears(1, 5, 1, 511);
  open();
  press("DeepHolyMainPanel", "Places/4/Icon/UIItem/Image1");
  press("DeepHolyEquipTips", "Take off");
  // m_op is 1 to wear and 2 to take off. No answer comes, so place 5 still has its piece below,
  // and it is the page that keeps the place out.
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipOp>().m_op, 2);
  press("DeepHolyMainPanel", "Pages/btn_2");
  EXPECT_EQ(visit().place, 1);
  press("DeepHolyMainPanel", "Places/4");
  EXPECT_EQ(visit().place, 1);
}

}  // namespace
