/*
 * Takes one player through wearing and taking off rings, checking scores, the order in the bag,
 * the level limit and the requests. A place holds just the unique id of a ring, and the ring
 * itself is looked up in the bags, so both have to be reported before it counts as worn.
 */
#include "shared/equipment/LordRingManager.h"

#include "schema/LordRingManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

using namespace LordRingManager;

TEST_F(InGame, LordsRingsAreWornOnFourFingers) {
  table("Item", "ID Name ItemType BagType\n1307 Owl 28 56\n2105 Fox 28 56\n3207 Bear 28 56\n");
  table(
      "LordRing",
      "ID Score StarAttribute1 StarAttribute2 Part Level\n"
      "1307 100 [[5,200,0,30],[6,50,0,10]] [] 2 80\n2105 90 [[5]] [[5,9,0,1]] 2 80\n3207 7 [] [] 3 81\n");
  // The score adds the fourth number of each star attribute to the base: 100 + 30 + 10 = 140. An
  // id without a row gives a false result.
  EXPECT_EQ(pieceScore(1307), 140);
  EXPECT_FALSE(pieceScore(9));
  int64_t fox = own(2105, 1, BagType::RingOn), owl = own(1307, 1, BagType::Ring), bear = own(3207, 1, 56);
  // Pairs of place and unique id. No bag holds 77, so place 3 yields no ring.
  receive(msg::GS2U_LordRingList{{}, {{2, fox}, {3, 77}}});
  EXPECT_EQ(ringWornAt(2)->m_cfg_id, 2105);
  EXPECT_FALSE(ringWornAt(3));  // no bag holds that ring yet
  EXPECT_FALSE(ringWornAt(9));

  PlayerTabs::Open(11);
  tick();
  press("LordRingPanel", "Bag/1/Icon/UIItem/Image1");  // the bear's ring: the owl's is better and comes first
  press("LordRingTips", "Wear");
  EXPECT_EQ(floatTexts(), "You have to be at level <color=#FF0E0E>81</color> to wear this ring.");
  press("LordRingPanel", "Bag/0/Icon/UIItem/Image1");
  press("LordRingTips", "Wear");
  EXPECT_EQ(sent<msg::U2GS_LordRingOpReq>().m_uid, owl);
  // The Fox leaves the worn bag 18 for bag 56 and the Owl goes the other way. The place is updated
  // after that, and the result comes last.
  receive(msg::GS2U_item_bag_transfer{0, 18, {fox}, 56});
  receive(msg::GS2U_item_bag_transfer{0, 56, {owl}, 18});
  receive(msg::GS2U_LordRingPosUpdate{{{2, owl}}});
  receive(msg::GS2U_LordRingOpRet{0, wear, owl});
  EXPECT_TRUE(isWorn(owl));
  EXPECT_FALSE(isWorn(fox));

  // Rows count from 0, so this is place 2.
  press("LordRingPanel", "Places/1/Icon/UIItem/Image1");
  press("LordRingTips", "Take off");
  EXPECT_EQ(sent<msg::U2GS_LordRingOpReq>().m_type, takeOff);
  // No bag change or place update comes with this answer; the result alone has to clear the place.
  receive(msg::GS2U_LordRingOpRet{0, takeOff, owl});
  EXPECT_FALSE(isWorn(owl));
  EXPECT_EQ(floatTexts(), "You wear the ring.|You have taken the ring off.");
  EXPECT_FALSE(isWorn(bear));
}
