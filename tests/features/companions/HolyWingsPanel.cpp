/*
 * Tests two things a player can do with items from the bag: wearing holy wings and their runes,
 * and using a skill book that is offered on screen. Both tests press real buttons, compare the
 * request that was sent, and then play the server by sending the answer. The red dot on the
 * player's tabs is checked between the steps, since it has to follow what can still be worn.
 */
#include "features/companions/HolyWingsManager.h"
#include "headless/Battle.h"
#include "headless/LocalPlayer.h"
#include "schema/ItemBagMessage.h"
#include "schema/ServerValueManager.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

using namespace HolyWingsManager;

TEST_F(InGame, HolyWingsAndTheirRunesAreWornInBagsOfTheirOwn) {
  table(
      "Item", "ID Name ItemType Level\n1 Dawn 51 1\n2 Dusk 51 1\n3 Spark 52 1\n4 Noon 51 900\n9 Dust 2 1\n");
  table("ShengYiRune", "ID AttrBase\n3 [[7,50]]\n");
  opens({362});
  auto waits = [] { return PlayerTabs::panel.hasRedPoint(); };
  const int64_t noon = own(4);
  receive(
      msg::GS2U_item_bag_change{1, 200, 0, {{.m_id = 8, .m_cfg_id = 1, .m_amount = 1, .m_expire_time = 1}}});
  EXPECT_FALSE(waits()) << "one is for a higher level, the other has run out";
  receive(msg::GS2U_item_bag_change{1, 200, 0, {}, {noon, 8}});
  int64_t wing = own(1), dusk = own(2), rune = own(3, 1, Rune);
  own(9);
  EXPECT_EQ(wornHolyWing(), 0);
  EXPECT_TRUE(waits());
  PlayerTabs::Open(7);
  tick();
  // Walks one change through: the cell opens the tips, the button sends the transfer, and the same
  // transfer coming back as the answer moves the piece.
  auto moves = [&](std::string_view node, std::string_view button, int64_t id, int64_t from, int64_t to) {
    press("HolyWingsPanel", node);
    press("HolyWingsTips", button);
    EXPECT_EQ(sent<msg::U2GS_item_bag_transfer>(), (msg::U2GS_item_bag_transfer{from, {id}, to}));
    receive(msg::GS2U_item_bag_transfer{0, from, {id}, to});
  };
  // Wings move between bag 1 and bag 33, runes between bag 34 and bag 35.
  moves("Bag/0/Icon/UIItem/Image1", "Wear", wing, 1, 33);
  EXPECT_EQ(wornHolyWing(), 1);
  EXPECT_EQ(piecesIn(Wings)[0].m_id, dusk);
  EXPECT_TRUE(waits()) << "for the rune";
  // Dawn has left the list, so Dusk is now cell 0 and the rune cell 1.
  moves("Bag/1/Icon/UIItem/Image1", "Wear", rune, 34, 35);
  EXPECT_FALSE(waits()) << "the other wing has no place left";
  // The choice of wing 7 is kept while Dawn covers it, and reaches WingId once Dawn is taken off.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{135, 7}}});
  EXPECT_FALSE(headless::localPlayer::props().contains("WingId")) << "the holy one shows";
  moves("Worn/0/Icon/UIItem/Image1", "Take off", wing, 33, 1);
  EXPECT_EQ(wornHolyWing(), 0);
  EXPECT_EQ(headless::localPlayer::props().at("WingId"), 7);
}

TEST_F(InGame, ABookIsOfferedUntilItsSkillIsLearnt) {
  headless::fight().forcesPushes = true;
  table("Item", "ID Name ItemType DetailedType UseType Level BagType\n5 Gale 2 197 69 1 1\n");
  opens({362});
  receive(msg::GS2U_item_bag_change{1, 200, 0, {{1, 5, 1}, {2, 5, 1}}});
  tick();
  press("PushItemPanel", "Push/Btn_Use");
  // There are two copies, with ids 1 and 2. Reading the id from the request keeps the test
  // independent of which one is offered first.
  const int64_t book = sent<msg::U2GS_UseItem>().m_itemDBID;
  receive(msg::GS2U_item_bag_change{1, 200, 0, {}, {book}});
  receive(msg::GS2U_UseItem{.m_itemDBID = book, .m_itemDataID = 5, .m_useType = 69});
  tick(1);
  EXPECT_FALSE(sees("PushItemPanel", "Push")) << "the other copy teaches nothing new";
}
