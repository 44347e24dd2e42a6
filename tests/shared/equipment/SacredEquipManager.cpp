/*
 * Compares three answers about a sacred piece, whether it is useful, whether the tab is marked and
 * what Wear does, for pieces that fit the player and pieces that don't. A second test starts from
 * the ordinary bag, where Wear asks for a transfer into the SacredLoose bag.
 */
#include "shared/equipment/SacredEquipManager.h"

#include "schema/PlayerInfo.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/items/PushedKind.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

namespace {

using SacredEquipment = InGame;

// Career and level are refused separately: the Hood differs in career alone, and the Crown is a
// single level too high for the player at 50.
TEST_F(SacredEquipment, IsOfferedToWhoCanWearIt) {
  constexpr int64_t tab = 5;
  table(
      "Item",
      "ID Name ItemType DetailedType DetailedType3 Level BagType\n"
      "901 Helmet 50 1 1004 50 31\n902 Hood 50 2 1005 50 31\n903 Crown 50 3 1004 51 31\n");
  receive(msg::PlayerBaseInfo{.m_career = 1004, .m_level = 50});
  opens({SacredEquipManager::gate.functionId});
  const PushedKind& offer = *PushedKind::of(PushItemManager::PushType::SacredEquip);
  for (auto [item, why] :
       {std::pair(902, "This is for another career."),
        {903, "You have to be at level 51 to wear this."},
        {901, ""}}) {
    // The expected text decides all the other expectations, and the empty one belongs to the
    // Helmet.
    const bool isForMe = !*why;
    const int64_t id = own(item, 1, BagType::SacredLoose);
    EXPECT_EQ(offer.definition.isUseful(*ItemBags::findStack(id)), isForMe) << item;
    PlayerTabs::Open(tab);
    tick();
    EXPECT_EQ(headless::show().find("Sacred equipment (!)") != std::string::npos, isForMe) << item;
    // Leaves just the request of the Wear button for sentNothing below.
    forgetSent();
    press("OldEquipPanel", "Bag/0");
    press("ItemTips", "Wear");
    EXPECT_EQ(floatTexts(), why);
    EXPECT_EQ(sentNothing(), !isForMe);
    // The id goes into the list of removed stacks. Without this the earlier pieces would stay in
    // the bag and Bag/0 might be one of them.
    receive(msg::GS2U_item_bag_change{BagType::SacredLoose, 100, 0, {}, {id}});
  }
}

// The piece lies in the ordinary bag, and pressing Wear there requests a move to SacredLoose.
TEST_F(SacredEquipment, GoesToItsOwnBagFirst) {
  table("Item", "ID Name ItemType DetailedType DetailedType3 BagType\n901 Helmet 50 1 1004 31\n");
  own(901);
  BagMainPanel.Open();
  tick();
  press("PlayerItemBagPanel", "Grid/0");
  tick();
  press("ItemTips", "Wear");
  EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>().m_target_bag_type, BagType::SacredLoose);
}

}  // namespace
