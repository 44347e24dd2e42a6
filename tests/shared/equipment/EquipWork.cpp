/*
 * Wears a small set of equipment against invented tables, then drives the forge pages and checks
 * the requests sent, the texts shown, the red points and the attribute sums. Each test starts from
 * the same worn pieces and follows one loop: own materials, open a page, press the raise button,
 * read the request, then play the server's answer with receive. What the server reports about a
 * body position comes in GS2U_EqPosUpdate, apart from the reply to the request itself. Screens
 * catch up during tick, so it has to run before a panel is read or pressed.
 */
#include "shared/equipment/EquipWork.h"

#include "schema/EquipWork.h"
#include "schema/GuideManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipRedPoints.h"
#include "tests/Game.h"

using namespace EquipWork;

namespace {

// The player wears a sword with two holes for gems, a coat without any, and an ornament. Stones strengthen
// the first two.
struct WornEquipment : InGame {
  WornEquipment()
      : InGame(80, [] {
          table(
              "Item",
              "ID Name ItemType DetailedType DetailedType2 DetailedType3 Character\n"
              "101 Sword 8 1 4 0 3\n301 Hat 8 3 5 0 2\n501 Coat 8 5 6 0 2\n1101 Eye 8 11 0 0 5\n"
              "701 Ruby 22 4 1 1 1\n702 Star 22 4 1 2 1\n703 Opal 22 6 1 9 1\n"
              "801 Stone 0 0 0 0 1\n802 Dust 0 0 0 0 1\n803 Thread 0 0 0 0 1\n");
          // A row's NeedItem is the price for leaving that level, and an empty price marks the
          // last one. The sword costs 2 stones at level 0 and 3 at level 1. The coat names stone
          // twice, 1 and 3, and the hat's entry has no amount; tests below rely on both oddities.
          table(
              "EquipStrength",
              "ID Level NeedItem Attribute\n101 0 [[801,2]] []\n101 1 [[801,3]] [[7,10]]\n101 2 [] [[7,25]]\n"
              "301 0 [[801]] []\n301 1 [] []\n501 0 [[801,1],[801,3]] []\n501 1 [] [[1,500]]\n");
          table(
              "EquipAdd",
              "ID Level ShowRate NeedItem DownLv Attribute\n101 0 10000 [[801,1]] 0 []\n"
              "101 1 6500 [[801,1]] 0 [[7,5]]\n101 2 10000 [[801,1]] 1 [[7,12]]\n101 3 0 [] 0 [[7,20]]\n");
          table("GemBase", "ID Attribute\n701 [[7,3]]\n702 [[7,8]]\n");
          table("GemRefine", "Part Level NeedExp Attribute\n4 0 100 []\n4 1 0 [[7,4]]\n");
          table("GemExpItem", "ID Part Exp\n803 6 900\n802 4 30\n");
          table(
              "EquipStoneConsum",
              "ID Quality Consume1 Consume2 Attribute\n"
              "101 [3,4] [[2,803,9],[3,803,5]] [[3,803,1]] [[1,7,60],[2,7,90]]\n"
              "1101 [5] [[5,803,6]] [] [[1,7,200]]\n");
        }) {
    opens({127, 134, 140, 142, 366});
    // The details of a piece and its place in the EquipOn bag arrive in two messages, joined by
    // the unique id. A test that adds a piece has to send both.
    receive(msg::GS2U_EqUpdate{
        {{.m_equid = 1, .m_cfg_id = 101, .m_character = 3, .m_gem_hole_num = 2},
         {.m_equid = 5, .m_cfg_id = 501, .m_character = 2},
         {.m_equid = 11, .m_cfg_id = 1101, .m_character = 5}}});
    receive(
        msg::GS2U_item_bag_change{BagType::EquipOn, 50, 0, {{1, 101, 1}, {5, 501, 1}, {11, 1101, 1}}, {}});
    tick();
    // Setting up may send requests of its own. Dropping them here lets a test's first sent or
    // sentNothing speak about the test's own presses.
    forgetSent();
  }
  void opensPage(int64_t page, int64_t uid = 0) {
    EquipManager::openForge(page, uid);
    tick();
  }
  void raises() { press("EquipWorkPanel", "Step/Btn_Up"); }
  std::string note() { return read("EquipWorkPanel", "Note"); }
};

// Walks the sword from level 0 to 2. The coat's price is 1 + 3 = 4 stones, so 4 are just enough
// for its red point.
TEST_F(WornEquipment, IsStrengthenedUntilItsLastLevel) {
  own(801, 4);
  EXPECT_TRUE(EquipRedPoints::canStrengthen(5));
  opensPage(strengthPage, 5);
  EXPECT_EQ(read("EquipWorkPanel", "Step/Level"), "0/1");
  press("EquipWorkPanel", "Places/0");
  EXPECT_EQ(read("EquipWorkPanel", "Step/Level"), "0/2");
  raises();
  // The second press comes before the server has answered, and must not send a second request.
  raises();
  EXPECT_EQ(sent<msg::U2GS_EqStrengthen>().m_equid, 1);
  EXPECT_TRUE(sentNothing());
  // This sets the amount to 2 instead of adding to the 4 from before, so level 1 with its price of
  // 3 is one short.
  own(801, 2);
  // Positions 14 and -1 belong to none of the worn pieces. The same message must still bring the
  // sword to level 1.
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_intensity_lv = 1}, {.m_pos = 14}, {.m_pos = -1}}});
  receive(msg::GS2U_EqStrengthenRet{});
  tick(1);
  // The gain is the difference between two rows, 25 - 10 = 15, not the whole value of the next
  // level.
  EXPECT_EQ(column("EquipWorkPanel", "Step/Attributes", "Gain"), "(+15)");
  EXPECT_FALSE(EquipRedPoints::strengtheningIsRed()) << "one stone is missing";
  // With too few stones the press leads to the panel about ways to get them, and nothing is sent.
  raises();
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
  back();
  own(801, 9);
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_intensity_lv = 2}}});
  // Nine stones don't help at level 2, since there is no further level to buy.
  EXPECT_FALSE(EquipRedPoints::canStrengthen(1));
  EXPECT_EQ(EquipManager::equipmentAttributes()[7], 25);

  // What was done to the position stays there, and counts again once a piece is worn.
  receive(msg::GS2U_item_bag_transfer{0, BagType::EquipOn, {1}, BagType::BagNormal});
  EXPECT_EQ(EquipManager::equipmentAttributes()[7], 0);
  receive(msg::GS2U_item_bag_transfer{0, BagType::BagNormal, {1}, BagType::EquipOn});
  EXPECT_EQ(EquipManager::equipmentAttributes()[7], 25);
}

TEST_F(WornEquipment, ThePieceThatWasChosenStaysChosen) {
  opensPage(strengthPage, 5);
  press("EquipForgePanel", "Dragon ornaments");
  press("EquipForgePanel", "Strengthening");
  tick();
  EXPECT_EQ(read("EquipWorkPanel", "Step/Level"), "0/1");
}

// The sword is at its end and the hat's price is unreadable, so the red point can come from the
// coat alone. The bad entry is logged and doesn't stop the check of the other pieces.
TEST_F(WornEquipment, APriceThatMakesNoSenseConcernsItsPieceAlone) {
  receive(msg::GS2U_EqUpdate{{{.m_equid = 3, .m_cfg_id = 301}}});
  receive(msg::GS2U_item_bag_change{BagType::EquipOn, 50, 0, {{3, 301, 1}}, {}});
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_intensity_lv = 2}}});  // the sword is at its last level
  own(801, 4);
  EXPECT_TRUE(EquipRedPoints::strengtheningIsRed());
  EXPECT_TRUE(logged("entry"));
}

// Looked at one by one, the entries of 1 and 3 would each be covered by 3 stones. They have to be
// added up first, which gives 3/4.
TEST_F(WornEquipment, AnItemThatAPriceNamesTwiceHasToBeThereForBoth) {
  own(801, 3);
  EXPECT_FALSE(EquipRedPoints::canStrengthen(5));
  opensPage(strengthPage, 5);
  EXPECT_EQ(column("EquipWorkPanel", "Step/Costs", "Count"), "<color=#F00000>3/4</color>");
  raises();
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
}

// ShowRate counts in ten-thousandths: 10000 is certain and lights the red point, while 6500 is
// shown as 65.0% and doesn't. The level after a failure comes from DownLv of the same row.
TEST_F(WornEquipment, AFurtherLevelMayFail) {
  own(801, 5);
  EXPECT_TRUE(EquipRedPoints::canAddLevel(1));
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_add_lv = 1}}});
  EXPECT_FALSE(EquipRedPoints::canAddLevel(1)) << "it isn't certain";
  opensPage(levelPage);
  EXPECT_EQ(note(), "65.0% of all attempts succeed. After a failure the level is 0.");
  raises();
  EXPECT_EQ(sent<msg::U2GS_EqAddLevel>().m_equid, 1);
  // An empty answer stands for a failed attempt.
  receive(msg::GS2U_EqAddLevelRet{});
  EXPECT_EQ(floatTexts(), "It didn't work this time.");
  // Level 2 is certain again and the stones suffice, so the red point is out just because the page
  // has been opened.
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_add_lv = 2}}});
  EXPECT_FALSE(EquipRedPoints::canAddLevel(1)) << "the player has looked at it";
  // The coat has no row in EquipAdd.
  press("EquipWorkPanel", "Places/1");
  EXPECT_EQ(note(), "Nothing can be raised on this piece.");
}

// Follows one gem from the bag into the second hole, then refines the sword's gems. The Opal has
// DetailedType 6 where the sword's gems have 4, so it must not be offered.
TEST_F(WornEquipment, GemsGoIntoItsHolesAndAreRefined) {
  own(701, 1, BagType::Gem);
  own(703, 1, BagType::Gem);  // for another part of the body
  const int64_t best = own(702, 1, BagType::Gem);
  EXPECT_EQ(weakHoles(1), (List<int64_t>{1, 2}));
  opensPage(gemPage);
  // Screen rows count from 0 and holes from 1, so Holes/1 is the hole sent as 2.
  press("EquipWorkPanel", "Holes/1");
  tick();
  EXPECT_EQ(column("EquipGemPanel", "Grid", "Text").find("Opal"), std::string::npos);
  press("EquipGemPanel", "Grid/1");
  const auto mounts = sent<msg::U2GS_GemMount>();
  EXPECT_EQ(std::tuple(mounts.m_equid, mounts.m_hole, mounts.m_gem_uid), std::tuple(1, 2, best));
  press("EquipWorkPanel", "Holes/1");
  tick();
  receive(msg::GS2U_item_bag_transfer{0, BagType::Gem, {best}, BagType::GemOn});
  tick();
  EXPECT_EQ(column("EquipGemPanel", "Grid", "Text").find("Star"), std::string::npos) << "it is used up";
  press("EquipGemPanel", "Btn_Quit");
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_gem_list = {{2, best}}, .m_gem_refine_exp = 20}}});
  receive(msg::GS2U_GemMount{});
  // Hole 2 now holds the Star, the better of the two fitting gems, and drops out. Hole 1 is still
  // empty while the Ruby lies in the bag.
  EXPECT_EQ(weakHoles(1), List<int64_t>{1});
  EXPECT_EQ(EquipManager::gemAttributes()[7], 8);

  EXPECT_FALSE(sees("EquipWorkPanel", "Step/Btn_Up"));
  receive(msg::GS2U_openFunction{.m_funcID = EquipFunction::refining});
  tick(1);
  EXPECT_TRUE(sees("EquipWorkPanel", "Step/Btn_Up"));
  own(803, 1);
  own(802, 2);
  // Refining takes 100 and 20 are there already. Two Dust give 2 * 30 = 60; the Thread's 900 is
  // for part 6 and doesn't count.
  EXPECT_FALSE(EquipRedPoints::canRefineGems(1)) << "80 are missing, and there are 60";
  own(802, 5);
  EXPECT_TRUE(EquipRedPoints::canRefineGems(1));
  tick();
  raises();
  const auto refines = sent<msg::U2GS_GemRefine>();
  EXPECT_EQ(refines.m_equid, 1);
  ASSERT_EQ(refines.m_costs.size(), 1);
  EXPECT_EQ(refines.m_costs[0].m_item_id, 802);
  // Three Dust give 90 and cover the missing 80, so the other two are kept.
  EXPECT_EQ(refines.m_costs[0].m_num, 3);
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_gem_list = {{2, best}}, .m_gem_refine_lv = 1}}});
  // The Star's 8 plus 4 from refining level 1.
  EXPECT_EQ(EquipManager::gemAttributes()[7], 12);
}

// The sword's character is 3, which picks the entry [3,803,5] and its price of 5 Thread. The
// ornament asks for 6, so 5 light the red point of the suits but not that of the ornaments.
TEST_F(WornEquipment, SuitsTakePiecesOfSomeQuality) {
  own(803, 5, BagType::BagSuit);
  EXPECT_TRUE(EquipRedPoints::suitsAreRed());
  EXPECT_FALSE(EquipRedPoints::ornamentSuitsAreRed());
  opensPage(suitPage);
  raises();
  EXPECT_EQ(sent<msg::U2GS_EqSuitLevel>().m_equid, 1);
  receive(msg::GS2U_EqPosUpdate{{{.m_pos = 1, .m_suit_lv = 1}}});
  receive(msg::GS2U_EqSuitLevelRet{});
  floatTexts();
  EXPECT_EQ(EquipManager::suitAttributes()[7], 60);
  tick(1);
  raises();
  // The second step asks for quality 4 and the sword has 3, so the press ends in a text without a
  // request.
  EXPECT_EQ(floatTexts(), "This takes a piece of the quality \"Legendary\".");
  own(803, 6, BagType::BagSuit);
  EXPECT_TRUE(EquipRedPoints::ornamentSuitsAreRed());
  opensPage(ornamentPage);
  tick(1);
  raises();
  EXPECT_EQ(sent<msg::U2GS_EqSuitLevel>().m_equid, 11);
}

}  // namespace
