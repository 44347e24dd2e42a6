/*
 * Checks that the red dots for gems, suits and further levels follow from what lies in the bags
 * and from which functions are open.
 */
#include "shared/equipment/EquipRedPoints.h"

#include "schema/GainsManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace EquipRedPoints;

TEST_F(Game, DotsTellWhatCanBeDoneToWornEquipment) {
  table(
      "Item",
      "ID Name ItemType DetailedType DetailedType2 DetailedType3\n101 Stick 8 1 4 0\n"
      "701 Ruby 22 4 1 1\n702 Opal 22 5 1 1\n801 Stone 0 0 0 0\n");
  // One 801 isn't enough for the suit and two are, by the entry [3,801,2]; the nine of the other
  // entry don't apply to this piece.
  table("EquipStoneConsum", "ID Quality Consume1\n101 [3] [[2,801,9],[3,801,2]]\n");
  table("EquipAdd", "ID Level ShowRate NeedItem DownLv\n101 0 10000 [[1,801,1]] -1\n");
  SessionManager::beginSession();
  auto holds = [this](int64_t bag, BagItemRecord item) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, {item}, {}});
  };
  msg::GS2U_GetSthDialog gains;
  gains.m_eqs = {{.m_equid = 1, .m_cfg_id = 101, .m_character = 3, .m_gem_hole_num = 1}};
  receive(gains);
  holds(BagType::EquipOn, {1, 101, 1});

  holds(BagType::Gem, {2, 702, 1});
  holds(BagType::BagSuit, {3, 801, 1});
  opens({140, 142});
  EXPECT_FALSE(canInlay(1));  // that gem is for another part of the body
  EXPECT_FALSE(canRaiseSuit(1));
  EXPECT_FALSE(equipmentIsRed());
  // The ruby fits where the opal didn't: its DetailedType 4 equals the stick's DetailedType2.
  holds(BagType::Gem, {4, 701, 1});
  EXPECT_TRUE(gemsAreRed());
  holds(BagType::BagSuit, {3, 801, 2});
  EXPECT_TRUE(canRaiseSuit(1));
  EXPECT_FALSE(canRaiseSuit(2));
  EXPECT_FALSE(suitsAreRed());  // the function of the page is still locked
  opens({134});
  EXPECT_TRUE(suitsAreRed());

  holds(BagType::BagNormal, {5, 801, 1});
  // The single 801 in this bag pays for the step from level 0 in EquipAdd.
  EXPECT_TRUE(canAddLevel(1));
  markRiskSeen(1);  // a failure would cost a level
  EXPECT_FALSE(furtherLevelsAreRed());
}
