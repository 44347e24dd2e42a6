/*
 * Plays the upgrade panel of older equipment against the server: each test loads its tables, sends
 * a list of pieces, opens the panel for one of them and presses its buttons. A press checks what
 * the piece needs and, if that is met, sends a request. The server's answer then decides what
 * comes next: whether a further press counts, which step of a change of pieces follows, or whether
 * the old piece is put back on.
 */
#include "shared/equipment/EquipScreens.h"

#include "core/ModuleState.h"
#include "headless/Equipment.h"
#include "schema/EquipMessage.h"
#include "schema/GameMessageManager.h"
#include "schema/PropertiesManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "tests/Game.h"

TEST_F(InGame, OlderEquipmentIsRaisedOnceForEachPress) {
  table(
      "Item",
      "ID Name ItemType DetailedType Character EquipLevel UseParam2\n5005 Iron 2 0 1 0 0\n110 Sword 5 1 1 9 "
      "10\n");
  table("EquipStar", "ID Star NeedItem NeedLv\n110 2 [[5005,3]] 4\n110 3 [[5005,4]] 4\n");
  headless::equipment().maxStars[110] = 9;
  msg::EquipmentRecord sword{.m_equipmentID = 1, .m_cfgID = 110, .m_level = 4, .m_star = 2};
  receive(msg::GS2U_EquipmentList{.m_equipList = {sword}, .m_equipIDList = {1}});
  // Star 2 costs three irons, so with two the press leads to the panel that shows how to gain
  // more.
  own(5005, 2);
  receive(msg::GS2U_EquipProperty{.m_equipmentID = 1});
  EquipScreens::openUpgrade(1);
  tick();
  auto star = [this] {
    press("EquipUpgradePanel", "Add a star");
    tick();
  };
  star();
  EXPECT_TRUE(isOpen("GainWayPanel")) << "one is missing";
  back();
  own(5005, 3);
  tick();
  star();
  EXPECT_EQ(floatTexts(), "");
  EXPECT_EQ(sent<msg::U2GS_EquipAddStar>().m_equipmentID, 1);
  // These presses are swallowed while the first request waits. News of piece 2 doesn't end the
  // wait; the sword's own update does.
  star();
  receive(msg::GS2U_EquipmentUpdate{5, {.m_equipmentID = 2, .m_cfgID = 110}});  // news of another piece
  star();
  EXPECT_TRUE(sentNothing());
  sword.m_star = 3;
  receive(msg::GS2U_EquipmentUpdate{5, sword});
  own(5005, 4);
  tick(0.3);
  star();
  EXPECT_EQ(sent<msg::U2GS_EquipAddStar>().m_equipmentID, 1);
}

TEST_F(InGame, AGradeAsksForStarsAndMaterial) {
  table("Item", "ID Name ItemType DetailedType Character EquipLevel\n5005 Iron 2 0 1 0\n110 Sword 5 1 1 9\n");
  // The first row asks for three irons and, in NeedLv, for 4, which is measured against the stars.
  table("EquipChara", "ID Level NeedItem ItemNum NeedLv\n110 0 5005 3 4\n110 1 5005 5 6\n");
  msg::EquipmentRecord sword{.m_equipmentID = 1, .m_cfgID = 110, .m_star = 3};
  receive(msg::GS2U_EquipmentList{.m_equipList = {sword}, .m_equipIDList = {1}});
  own(5005, 3);
  EquipScreens::openUpgrade(1);
  tick();
  forgetSent();
  press("EquipUpgradePanel", "Raise the grade");
  EXPECT_EQ(floatTexts(), "It needs star 4 first.");
  EXPECT_TRUE(sentNothing());
  sword.m_star = 4;
  receive(msg::GS2U_EquipmentUpdate{5, sword});
  tick(1);
  press("EquipUpgradePanel", "Raise the grade");
  EXPECT_EQ(sent<msg::U2GS_EquipAddChara>().m_equipmentID, 1);
}

TEST_F(InGame, APieceGivesWayToAnotherByBeingTakenOff) {
  table("Item", "ID Name ItemType DetailedType\n110 Sword 5 1\n120 Spear 5 1\n");
  receive(msg::GS2U_EquipmentList{
      .m_equipList = {{.m_equipmentID = 1, .m_cfgID = 110}, {.m_equipmentID = 2, .m_cfgID = 120}},
      .m_equipIDList = {1}});
  EquipScreens::openUpgrade(2);
  tick();
  forgetSent();
  // Both pieces belong to the same place. The one worn comes off first, with id 0, and only the
  // server's answer to that sends the request for piece 2.
  press("EquipUpgradePanel", "Wear");
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerEquip>().m_equipmentID, 0);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ChangePlayerEquip{});
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerEquip>().m_equipmentID, 2);
  receive(msg::GS2U_ChangePlayerEquip{.m_equipmentID = 2});
  EXPECT_TRUE(OlderPieces::isWornByPlayer(2));
  EXPECT_FALSE(OlderPieces::isWornByPlayer(1)) << "it would neither be worn nor spare";

  tick(0.3);
  EquipScreens::openUpgrade(1);
  tick();
  press("EquipUpgradePanel", "Wear");
  receive(msg::GS2U_ChangePlayerEquip{});
  forgetSent();
  // The place is empty when the sword is refused, so the piece worn before is asked for again.
  receive(msg::GS2U_ChangePlayerEquip{.m_errorCode = 5});
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerEquip>().m_equipmentID, 2) << "better than none";
  receive(msg::GS2U_ChangePlayerEquip{.m_equipmentID = 2});
  EXPECT_TRUE(sentNothing());

  tick(0.3);
  press("EquipUpgradePanel", "Wear");
  forgetSent();
  // Asked to take the spear off, the server answers that it is still on. That ends the change
  // instead of starting another round.
  receive(msg::GS2U_ChangePlayerEquip{.m_equipmentID = 2});
  EXPECT_TRUE(sentNothing()) << "the server keeps it on, however often it is asked";
}

TEST_F(InGame, APlaceDoesNotStayEmptyWhereThePlayerWantsAPiece) {
  table("Item", "ID Name ItemType DetailedType\n110 Sword 5 1\n120 Spear 5 1\n");
  receive(msg::GS2U_EquipmentList{
      .m_equipList = {{.m_equipmentID = 1, .m_cfgID = 110}, {.m_equipmentID = 2, .m_cfgID = 120}},
      .m_equipIDList = {1}});
  auto asksFor = [this](int64_t id, std::string_view why) {
    EXPECT_EQ(sent<msg::U2GS_ChangePlayerEquip>().m_equipmentID, id) << why;
  };
  // This error doesn't say what it refuses, so nothing is sent at once; the next request follows
  // only after a wait, which tick(10.5) outlasts.
  auto refusesSomething = [this] {
    receive(msg::GS2U_GenErrorNotify{5});
    EXPECT_TRUE(sentNothing());
    tick(10.5);
  };
  EquipScreens::openUpgrade(2);
  tick();
  forgetSent();
  press("EquipUpgradePanel", "Wear");
  asksFor(0, "the sword comes off");
  // The pending change has to outlast the state that a new map renews.
  AnyModuleState::renewMap();
  receive(msg::GS2U_ChangePlayerEquip{});
  asksFor(2, "on another map, too");
  refusesSomething();
  asksFor(2, "it may have been meant for something else");
  refusesSomething();
  asksFor(2, "once more");
  refusesSomething();
  // The spear was asked for three times in all; then the sword gets its turn.
  asksFor(1, "it wasn't");
  // Nine more refusals use up whatever attempts are left, so that the last one below must send
  // nothing.
  for (int64_t i = 0; i < 9; ++i) {
    receive(msg::GS2U_GenErrorNotify{5});
    tick(10.5);
  }
  forgetSent();
  receive(msg::GS2U_GenErrorNotify{5});
  tick(10.5);
  EXPECT_TRUE(sentNothing()) << "it ends";
}

TEST_F(InGame, PotentialRisesToItsEnd) {
  table("Item", "ID Name ItemType DetailedType Character\n5005 Iron 2 0 1\n110 Sword 5 1 3\n");
  table("AttributeGrowth", "ID Hp Attack LevelCorr\n3 10 2 1\n");
  table("EquipAmbit", "ID Ambit Aptitude\n110 0 1\n");
  table("teams_base", "ID EquipPoteLevel\n4 4\n");
  table("Potential", "ID LimitParam ItemCons1 Num1\n2 5000 0 0\n3 0 5005 2\n");
  opens({21, 53});
  // The limits are 10 * (4 + 1) = 50 and 2 * (4 + 1) = 10, from the growth row with its LevelCorr
  // of 1. Hp is full, but attack 7 leaves room.
  msg::EquipmentRecord sword{.m_equipmentID = 1, .m_cfgID = 110, .m_level = 4, .m_hp = 50, .m_attack = 7};
  receive(msg::GS2U_EquipmentList{.m_equipList = {sword}, .m_equipIDList = {1}});
  own(5005, 2);
  BagMainPanel.Open(3);
  tick();
  const std::string shown = headless::show();
  EXPECT_NE(shown.find("Older equipment (!)"), shown.npos);
  EXPECT_NE(shown.find("Sword +4] (!)"), shown.npos);
  EXPECT_EQ(shown.find("Soul links"), shown.npos) << "there is no place for one";
  EquipScreens::openUpgrade(1);
  tick();
  press("EquipUpgradePanel", "Raise its potential");
  EXPECT_EQ(sent<msg::U2GS_EquipBaptize>().m_equipmentID, 1);
  sword.m_attack = 10;
  receive(msg::GS2U_EquipmentUpdate{5, sword});
  tick(1);
  EXPECT_FALSE(sees("EquipUpgradePanel", "Raise its potential")) << "it has 50 and 10 of 50 and 10";
  // Only the answer without an error shows the success effect.
  for (int64_t refusal : {5, 0}) {
    receive(msg::GS2U_EquipAddLevel{refusal, 1});
    EXPECT_EQ(sees("EquipUpgradePanel", "Title/Fx_UI_shengjie_success"), !refusal);
  }
}
