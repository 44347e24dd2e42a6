/*
 * Tests which talismans are worn, new or ready to be raised, and the screen that shows them. What
 * the player owns and wears comes from server messages, most of them sent through has, and the
 * functions and the screen are then checked against it. A request changes nothing by itself: a
 * talisman is worn only once the answer says so, and a second press sends nothing before the first
 * is settled.
 */
#include "shared/talismans/TalismanManager.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

using namespace TalismanManager;

namespace {

struct Talismans : InGame {
  Talismans() {
    // 11 and 12 share type 1 and so compete for one place. 14 has Open 0 and isn't offered.
    table("TalismanBase", "ID Open Type Class\n11 1 1 2\n12 1 1 3\n13 1 2 1\n14 0 3 1");
    // The row of star 0 is the price of activation, the row of star 1 that of the next star.
    // Inherit counts in ten-thousandths, so 5000 is a half.
    table(
        "TalismanStar",
        "ID Star StarMax NeedItem Inherit AttrAdd\n11 0 2 [[1,901,2]] 10000 []\n"
        "11 1 2 [[1,901,3]] 5000 [[1,3,7]]");
    table(
        "TalismanLevel",
        "ID Level MaxLv NeedItem AttrBase AttrOther\n11 1 9 [[1,902,1]] [[1,3,100],[2,3,8]] [[1,3,1]]");
    table("TalismanSoul", "Type Level MaxLv Exp AttrBase\n1 0 2 50 [[3,3,5]]\n1 2 2 50 []");
    table("TalismanComb", "ID Number AttrBase\n11 1 [[1,3,10]]\n11 2 [[1,3,20]]");
  }
  // Adds to what is known or updates it; talismans that aren't named stay owned. A seat is the
  // type, the id of the worn talisman, and the level and experience of the soul.
  void has(List<msg::Talisman> all, List<msg::TalismanSeat> seats = {}) {
    receive(msg::GS2U_sendSutraInfo{all, seats});
  }
};

TEST_F(Talismans, AreWornOneOfEachType) {
  EXPECT_EQ(offeredTalismans(), (List<int64_t>{11, 12, 13}));
  has({{1, 11, 1, 1}, {2, 12, 1, 1}}, {{1, 1}});
  EXPECT_EQ(wornOf(1), 11);
  EXPECT_EQ(ownedOfType(1)[0].m_item_data_id, 11);  // worn, though the other is of a higher class
  has({{3, 13, 1, 1}});
  EXPECT_TRUE(couldWearMore());
  openScreen(11);
  tick();
  auto isRed = [](std::string_view seat) {
    return headless::widget(headless::findScreen("TreasurePanel").child("Seats").child(seat)).redPoint;
  };
  EXPECT_TRUE(isRed("1") && !isRed("2")) << "one waits for its empty place";
  wear(13);
  EXPECT_EQ(sent<msg::U2GS_equipSutra>().m_type, 2);
  // An answer with an error leaves the place empty; only the one without puts 13 on.
  receive(msg::GS2U_equipStraResult{.m_errorCode = 5, .m_type = 2, .m_id = 3});
  EXPECT_EQ(wornOf(2), 0);
  receive(msg::GS2U_equipStraResult{.m_type = 2, .m_id = 3});
  EXPECT_FALSE(couldWearMore());
}

TEST_F(Talismans, GrowByWhatTheirStepCosts) {
  own(901, 2);
  EXPECT_FALSE(PlayerTabs::panel.hasRedPoint());  // nobody knows yet which ones are owned
  // Even an empty list counts: now it is known that 11 isn't owned, and the 2 of 901 pay for its
  // activation.
  has({});
  EXPECT_TRUE(PlayerTabs::panel.hasRedPoint());
  EXPECT_TRUE(nextRaise(Step::activate, 11).can());
  EXPECT_FALSE(nextRaise(Step::activate, 13).can());  // no table tells how
  has({{1, 11, 1, 1}}, {{1, 1, 0, 49}});
  // 11 is active already, its next star costs 3 of 901 where there are 2, and a level takes a 902.
  EXPECT_FALSE(
      nextRaise(Step::activate, 11).can() || nextRaise(Step::star, 11).can() ||
      nextRaise(Step::level, 11).can());
  own(902);
  EXPECT_TRUE(nextRaise(Step::level, 11).can());
  EXPECT_FALSE(canRaiseSoul(1));
  openScreen(11);
  tick();
  // The soul has 49 of the 50 it needs, so the press sends nothing.
  press("TreasurePanel", "Soul1/Btn_Up");
  EXPECT_TRUE(sentNothing());
  has({}, {{1, 1, 0, 50}});
  EXPECT_TRUE(canRaiseSoul(1));
  press("TreasurePanel", "Soul1/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_SutraSoulAddLevel>().m_type, 1);
  has({}, {{1, 1, 2, 50}});
  EXPECT_FALSE(canRaiseSoul(1));  // the highest
}

TEST_F(Talismans, AreRaisedOnceWhateverElseChanges) {
  constexpr std::string_view screen = "TreasurePanel";
  own(901, 9);
  own(902, 9);
  has({});
  openScreen(11);
  tick();
  press(screen, "Activation/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_SutraActive>().m_itemDataID, 11);
  // News of 12 doesn't settle the request for 11, which therefore can't be sent again yet.
  has({{2, 12, 1, 1}});
  press(screen, "Activation/Btn_Up");
  EXPECT_TRUE(sentNothing());
  has({{1, 11, 1, 1}});
  // Star and level each have a request of their own, so neither holds up the other.
  press(screen, "Star/Btn_Up");
  press(screen, "Level/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_SutraAddStar>().m_id, 1);
  EXPECT_EQ(sent<msg::U2GS_SutraAddLevel>().m_id, 1);
  has({{1, 11, 2, 1}, {2, 12, 1, 2}});
  press(screen, "Star/Btn_Up");
  EXPECT_TRUE(sentNothing());
  has({{1, 11, 2, 2}});
  EXPECT_TRUE(nextRaise(Step::star, 11).isFull());
}

TEST_F(Talismans, ShowEachNewFetterOnce) {
  receive(msg::GS2U_SutraFetter{{}, {{11, 1}}});  // ahead of the talismans
  has({{1, 11, 1, 1}});
  // Number 1 of the fetters gives 10, half of 100 and of 8 gives 50 and 4, and 1 counts in full:
  // 65.
  EXPECT_EQ(attributes(*ownedTalisman(11))[3], 10 + 50 + 4 + 1);  // half of AttrBase, all of AttrOther
  tick(1);
  EXPECT_FALSE(isOpen("TreasureCombActive"));
  // Number 1 was known from the start and stays quiet. Number 2 is new and opens the panel, but
  // not again when it is repeated.
  receive(msg::GS2U_SutraFetter{{}, {{11, 1}, {11, 2}}});
  tick(1);
  EXPECT_TRUE(isOpen("TreasureCombActive"));
  press("TreasureCombActive", "Btn_Quit");
  receive(msg::GS2U_SutraFetter{{}, {{11, 2}}});
  tick(1);
  EXPECT_FALSE(isOpen("TreasureCombActive"));

  has({{2, 12, 1, 1}});
  openScreen(11);
  tick();
  const std::string fetters = column("TreasurePanel", "Fetters", "Title");
  EXPECT_EQ(fetters, "Together 2");
  EXPECT_EQ(column("TreasurePanel", "Fetters/0/Lines", "Value"), "+20");
  press("TreasurePanel", "List/1");
  EXPECT_EQ(column("TreasurePanel", "Fetters", "Title"), "") << "the other one has none";
}

TEST_F(Talismans, AreNewUntilTheyAreLookedAt) {
  has({{1, 11, 1, 1}, {2, 12, 1, 1}}, {{1, 1}});
  for (int64_t id : {11, 12}) receive(msg::GS2U_GetSutraNotify{id, 0});
  receive(msg::GS2U_GetSutraNotify{13, 3});  // pieces alone
  tick(1.1);
  EXPECT_FALSE(isNew(11));  // it is worn
  EXPECT_TRUE(isNew(12));
  EXPECT_EQ(typesWithNew(), (std::set<int64_t>{1}));
  markAllOld(1);
  EXPECT_TRUE(typesWithNew().empty());
}

TEST_F(Talismans, AreShownWhenTheyAreWon) {
  table("Item", "ID Name IconPath\n102034002 Star star");
  receive(msg::GS2U_GetSutraNotify{102034002, 3});
  tick();
  const Node card = headless::findScreen("TreasureCardPanel");
  EXPECT_EQ(headless::widget(card.child("Picture")).image, "Textures/png/itemicon/star");
}

TEST_F(Talismans, ALookWhileNothingCanBeDoneEndsNoDot) {
  has({{1, 11, 1, 1}});
  openScreen(11);
  tick();
  // Opening the screen didn't count as a look, since no level could be paid for then. Now one can,
  // and choosing the talisman ends its dot.
  own(902);
  EXPECT_TRUE(RedPoint::talismanLevelIsRed(11));
  press("TreasurePanel", "List/0");
  EXPECT_FALSE(RedPoint::talismanLevelIsRed(11));
}

TEST_F(Talismans, ADetourLeadsBackToTheChosenOne) {
  table("TalismanAmbit", "ID Level MaxLv NeedItem\n12 0 5 [[1,102034002,1]]");
  table("Item", "ID Name UseParam1 GetWay\n12 Moon 0 []\n102034002 Jade 1 [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  has({{1, 11, 1, 1}, {2, 12, 1, 1}});
  PlayerTabs::Open();
  press("PlayerInfoPanle", "Btn_Talismans");
  tick();
  EXPECT_FALSE(isOpen("PlayerBasePanel")) << "it would cover where the player is sent";
  press("TreasurePanel", "List/1");
  press("TreasurePanel", "Jade");
  // On the way back 12 has to be chosen again, not the first in the list.
  goForItemAndBack();
  EXPECT_EQ(read("TreasurePanel", "Name"), "<color=#FFFFFF>Moon</color>");
  press("TreasurePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
}

}  // namespace
