/*
 * Checks which items may be sold or smelted and when the player is asked first. Worn items are
 * refused, whoever wears them. Between the question and the player's yes the tests change the bag
 * or the worn gear, because the agreement must still fit what would be given away. A sale also
 * blocks the next one until it is answered.
 */
#include "shared/bag/selling.h"

#include "schema/DragonGodManager.h"
#include "schema/EquipMessage.h"
#include "schema/OlderPieces.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "tests/Game.h"

using namespace ItemBags;

struct Selling : InGame {
  // With the warning set to 4, the shard of Character 4 is sold at once, while the pearl of
  // Character 5 brings up a question.
  Selling() : InGame(80, [] { table("globalSetup", "ID Param\nSellWarning 4\n"); }) {}
};

TEST_F(Selling, WhatIsPreciousIsSoldOnceThePlayerAgrees) {
  table(
      "Item",
      "ID Name Character BagType Operate\n11 Twig 1 1 0\n12 Pearl 5 1 1\n13 Deed 1 1 2\n14 Shard 4 20 0\n");
  const int64_t twig = own(11, 9), pearl = own(12, 99), deed = own(13), shard = own(14, 2, 20);
  EXPECT_FALSE(isSellable(*findStack(deed)));
  receive(msg::GS2U_EquipmentList{.m_equipList = {{.m_equipmentID = twig}}, .m_equipIDList = {twig}});
  EXPECT_FALSE(isSellable(*findStack(twig))) << "the player wears it";
  receive(msg::GS2U_EquipmentList{.m_equipList = {{.m_equipmentID = twig}}});
  receive(msg::GS2U_ChangeBattleHeroEquip{0, 2, 0, twig});
  EXPECT_FALSE(isSellable(*findStack(twig))) << "a hero wears it";
  // The hero puts the twig down again before the next check, so that each refusal has its own
  // cause.
  receive(msg::GS2U_ChangeBattleHeroEquip{0, 2, 0, 0});
  receive(msg::GS2U_EquipmentList{.m_fashionUseList = {{.m_career = 1005, .m_fashionIDList = {0, twig}}}});
  EXPECT_FALSE(isSellable(*findStack(twig))) << "it is what another career wears";
  receive(msg::GS2U_EquipmentList{});
  receive(msg::GS2U_dg_weapon_push_info{{{.m_dg_id = 7, .m_weapon2 = twig}}});
  EXPECT_FALSE(isSellable(*findStack(twig))) << "a dragon god carries it";
  receive(msg::GS2U_dg_weapon_push_info{{{.m_dg_id = 7}}});
  sell(shard);
  auto asked = sent<msg::U2GS_item_bag_sell>();
  // The request names the bag the stack lies in, here 20, not the main bag.
  EXPECT_EQ(asked.m_bag_type, 20);
  EXPECT_EQ(asked.m_ids, List<int64_t>{shard});
  sell(twig);
  EXPECT_TRUE(sentNothing()) << "one sale at a time";
  receive(msg::GS2U_item_bag_sell{.m_money = {{1, 120}, {0, 0}}});
  EXPECT_EQ(floatTexts(), "Sold. Coins: 120") << "nothing else was paid";

  sell(pearl);
  tick();
  receive(msg::GS2U_EquipmentList{.m_equipList = {{.m_equipmentID = pearl}}, .m_equipIDList = {pearl}});
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing()) << "it is worn by now";
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
  receive(msg::GS2U_EquipmentList{});

  openSelling();
  tick();
  for (auto node : {"Grid/0/Icon/UIItem/Image1", "Grid/1/Icon/UIItem/Image1", "Btn_Resolve"})
    press("SellItemPanel", node);
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_EQ(read("NewConfirm", "Items/UIItem/Count"), "99") << "all of them would go";
  // The player agreed to 99 pearls, and 120 would go now. The yes is void, and the button must be
  // pressed again for a new question.
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = pearl, .m_cfg_id = 12, .m_amount = 120}}});
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing()) << "more have come to them";
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
  press("SellItemPanel", "Btn_Resolve");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_item_bag_sell>().m_ids.size(), 2);
  // The sold stacks leave the bag before the sale is answered, and the open window must drop them
  // from its grid.
  receive(msg::GS2U_item_bag_change{1, 100, 0, {}, {twig, pearl}});
  receive(msg::GS2U_item_bag_sell{});
  tick();
  EXPECT_FALSE(sees("SellItemPanel", "Grid/1"));
}

TEST_F(Selling, WhatIsPreciousIsSmeltedOnceThePlayerAgrees) {
  table("Item", "ID Name Character ItemType DetailedType\n15 Crown 5 8 3\n16 Cap 5 8 3\n");
  const int64_t crown = own(15), cap = own(16);
  receive(msg::GS2U_EqUpdate{
      {{.m_equid = crown, .m_cfg_id = 15, .m_character = 5}, {.m_equid = cap, .m_cfg_id = 16}}});
  EquipManager::openSmelting();  // the cap is chosen already
  press("EquipAlchemyPanel", "Grid/0/Icon/UIItem/Image1");
  press("EquipAlchemyPanel", "Btn_Smelt");
  EXPECT_TRUE(sentNothing());
  // Smelting goes on without the piece that left the bag, unlike a sale, which stops altogether
  // when something has changed.
  receive(msg::GS2U_item_bag_transfer{0, 1, {crown}, 9});  // it is worn by now
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_EqFade>().m_equids, List<int64_t>{cap});
}
