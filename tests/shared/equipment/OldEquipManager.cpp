/*
 * Checks that sacred equipment is offered, marked and wearable for a player of the right career
 * and level, and that a piece in the ordinary bag is first moved to the bag of its kind. The first
 * test puts one piece at a time through the offer, the tab's red mark and the Wear button, which
 * have to agree.
 */
#include "shared/equipment/OldEquipManager.h"

#include "schema/PlayerInfo.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/items/PushedKind.h"
#include "shared/player/PlayerInfoManager.h"
#include "tests/Game.h"

namespace {

using SacredEquipment = InGame;

// The player has career 1004 and level 50. The Hood asks for career 1005 and the Crown for level
// 51, so the Helmet alone fits.
TEST_F(SacredEquipment, IsOfferedToWhoCanWearIt) {
  constexpr int64_t tab = 5;
  table(
      "Item",
      "ID Name ItemType DetailedType DetailedType3 Level BagType\n"
      "901 Helmet 50 1 1004 50 31\n902 Hood 50 2 1005 50 31\n903 Crown 50 3 1004 51 31\n");
  receive(msg::PlayerBaseInfo{.m_career = 1004, .m_level = 50});
  opens({OldEquipManager::gate.functionId});
  const PushedKind& offer = *PushedKind::of(PushItemManager::PushType::OldEquip);
  // An empty reason means that the piece can be worn.
  for (auto [item, why] :
       {std::pair(902, "This is for another career."),
        {903, "You have to be at level 51 to wear this."},
        {901, ""}}) {
    const bool isForMe = !*why;
    const int64_t id = own(item, 1, BagType::OE1);
    EXPECT_EQ(offer.told.holds(*ItemBagBaseClass::findStack(id)), isForMe) << item;
    PlayerInfoManager::Open(tab);
    tick();
    EXPECT_EQ(headless::show().find("Sacred equipment (!)") != std::string::npos, isForMe) << item;
    // Opening the tab may send something, which would spoil the check of what Wear sends.
    forgetSent();
    press("OldEquipPanel", "Bag/0");
    press("ItemTips", "Wear");
    EXPECT_EQ(floatTexts(), why);
    EXPECT_EQ(sentNothing(), !isForMe);
    // Takes the piece away again, so that Bag/0 is the next one in the following round.
    receive(msg::GS2U_item_bag_change{BagType::OE1, 100, 0, {}, {id}});
  }
}

TEST_F(SacredEquipment, GoesToItsOwnBagFirst) {
  table("Item", "ID Name ItemType DetailedType DetailedType3 BagType\n901 Helmet 50 1 1004 31\n");
  own(901);
  PlayerMainPanel.Open();
  tick();
  press("PlayerItemBagPanel", "Grid/0");
  tick();
  press("ItemTips", "Wear");
  EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>().m_target_bag_type, BagType::OE1);
}

}  // namespace
