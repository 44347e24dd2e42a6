/*
 * Checks the gear, skills and forge of the mounts' shared spirit, from the rules on its state up
 * to what the screens show and send. The fixture fills the config tables, opens the functions and
 * reports a spirit of level 1. The tests then put items into bags, let the server say what is worn
 * or learnt, and ask the mounts object or press buttons. Bag 15 holds loose pieces and bag 16 worn
 * ones, so a worn piece has to be in its bag before the update that names it.
 */
#include "shared/growth/Growth/SpiritGear.h"

#include "core/recordText.h"
#include "features/companions/MountGrowthManager.h"
#include "host/Texts.h"
#include "schema/MountGrowthManager.h"
#include "schema/PlayerInfo.h"
#include "shared/items/ItemWayManager.h"
#include "shared/tips/Tips.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using enum GrowthStep;
using MountGrowthManager::mounts;

// The pieces differ in one respect at a time: 12 scores less than 11, 13 needs spirit level 5, 14
// belongs to part 2, and 15 is of type 8, whose only break has no price.
struct MountSpirit : InGame {
  MountSpirit() {
    table("Item", "ID ItemType DetailedType\n11 24 1\n12 24 1\n13 24 1\n14 24 2\n15 24 1\n");
    table(
        "MountEquip",
        "ID Part LvLimit Type Score\n11 1 1 7 100\n12 1 1 7 90\n13 1 5 7 900\n14 2 1 7 50\n15 1 1 8 50\n");
    table("MountEqpOpenNew", "ID NeedLv\n1 1\n2 99\n");
    table(
        "MountEqpStr",
        "Type Lv LvMax ItemConsume\n7 1 3 [[500,1]]\n7 2 3 [[500,2]]\n7 3 3 [[500,9]]\n8 1 3 [[500,1]]\n");
    table("MountEqpBre", "Type BreakLv Lv ItemConsume\n7 0 1 [[501,1]]\n7 1 3 []\n8 0 1 []\n");
    table("MountSoulLvNew", "ID MaxLv Exp\n1 9 100\n");
    table("MountBaseNew", "ID Name Open\n5 Wolf 1\n6 Bear 1\n7 Goat 1\n");
    table("MountReincarnation", "ID AwakenMax\n5 [1,2]\n6 [1,2]\n7 [1,2]\n");
    opens({82, 163, 211});
    receive(msg::GS2U_ShoulingUpdate{{{.m_lv = 1}}});
  }
  SpiritGear& gear = mounts.gear;
};

TEST_F(MountSpirit, WearsWhatFitsAndIsBetter) {
  int64_t poor = own(12, 1, 15);
  // Neither may count as better: 13 scores 900 but needs level 5, and the place of 14 opens at 99.
  own(13, 1, 15), own(14, 1, 15);
  EXPECT_TRUE(gear.betterWaits());
  int64_t worn = own(11, 1, 16);
  // The entries hold place, uid, level and breaks done. Place 9 has no row in MountEqpOpenNew, and
  // naming it must not disturb place 1.
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, worn, 1, 0}, {9, worn}}}});
  EXPECT_FALSE(gear.betterWaits()) << "one needs an older spirit, the other an older player";
  EXPECT_EQ(gear.wornAt(1)->m_uid, worn);
  // The loose piece scores 90 against the 100 of the worn one, so this property has to be worth
  // more than the ten points between them.
  receive(msg::GS2U_SLEqUpdate{
      {{{.m_uid = poor, .m_rand_props = {{.m_index = 1, .m_value = 5, .m_p_index = 20}}}}}});
  EXPECT_TRUE(gear.betterWaits()) << "its other properties count too";
}

TEST_F(MountSpirit, TipsTellWhatAPieceGivesAlsoAnotherPlayers) {
  text("BuffAttributeName1", "Life");
  // With a bare placeholder as its text the fact reads as the number alone.
  text("EquipPanel_Score", "{0}");
  const int64_t loose = own(12, 1, 15), worn = own(11, 1, 16);
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, worn, 1, 0}}}});
  Tips::showTips({.m_itemId = 12, .m_id = loose});
  EXPECT_EQ(read("GearTips", "TipsNode/Facts/0"), "90");
  EXPECT_EQ(read("GearTips", "TipsNode2/Facts/0"), "100");
  // The piece is in none of the player's bags, so its property can come only from the text of the
  // link. It belongs to part 2, where nothing is worn to compare it with.
  const SpiritGear::Piece linked{
      .m_uid = 999, .m_cfg_id = 14, .m_rand_props = {{.m_index = 1, .m_value = 7}}};
  Tips::showLinked(14, normalizedText(msg::GearLinkShape, &linked, "return "));
  EXPECT_EQ(read("GearTips", "TipsNode/Sections/0/Lines/0/Value"), "7");
  EXPECT_FALSE(sees("GearTips", "TipsNode2")) << "nothing is worn there";
}

TEST_F(MountSpirit, GearRisesUntilABreakIsDue) {
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, own(11, 1, 16), 1, 0}}}});
  // Type 7 must break at level 1 while no break is done, so the next step costs item 501 instead
  // of 500.
  EXPECT_TRUE(gear.isBreakDue(1));
  EXPECT_EQ(gear.nextRaise(1).costs, (List<Cost>{{501, 1}}));
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, gear.worn()[0].m_uid, 1, 1}}}});
  // The price stands in the row of the level to be reached: going from 1 to 2 reads row 2.
  EXPECT_EQ(gear.nextRaise(1).costs, (List<Cost>{{500, 2}}));
  own(500, 2);
  EXPECT_TRUE(gear.hasRedPoint());
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, gear.worn()[0].m_uid, 3, 1}}}});
  EXPECT_TRUE(gear.nextRaise(1).isFull());
  EXPECT_FALSE(gear.nextRaise(2).can()) << "nothing is worn there";
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, own(15, 1, 16), 1, 0}}}});
  // Type 8 has a break row at level 1 with an empty price. The break is due all the same, but it
  // can't be made.
  EXPECT_TRUE(gear.isBreakDue(1));
  EXPECT_FALSE(gear.nextRaise(1).can()) << "no price isn't a gift";
}

TEST_F(MountSpirit, ADetourLeadsBackToThePlaceThatWasChosen) {
  table("Jump", "ID OpenAction\n7 182\n");
  opens({182});
  // Piece 14 has its break behind it, so its next raise costs two of item 500, and none is in the
  // bag.
  receive(msg::GS2U_ShoulingEqUpdate{{{{1, own(11, 1, 16), 1, 0}, {2, own(14, 1, 16), 1, 1}}}});
  MountGrowthManager::openScreen(0, 2, 2);
  tick();
  // The places count from 0 here, so this chooses the second one.
  press("MountSoulPanel", "Places/1");
  press("MountSoulPanel", "Gear/Page/Btn_Up");
  ItemWayManager::go({.jumpId = 7});
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(sees("MountSoulPanel", "Places/1/Chosen"));
}

TEST_F(MountSpirit, AFailedAttemptIsNoError) {
  receive(msg::GS2U_ShoulingEqAddLvRet{{.m_is_success = 0}});
  // A result of 0 only means bad luck and has its own phrase. Reading the texts also clears them,
  // so the next check sees just what the error code brings.
  EXPECT_EQ(floatTexts(), ScriptCallHost::phrase("AutoExport414"));
  receive(msg::GS2U_ShoulingEqOneKeyOpRet{{.m_err_code = 77}});
  EXPECT_EQ(floatTexts(), ScriptCallHost::phrase("AutoExport1009"));
}

TEST_F(MountSpirit, StarsGiveSkillsAndTheForgeWhatAwakeningGives) {
  table("SkillBase", "ID Name AssemblingType\n70 Kick 1\n71 Bite 1\n72 Howl 2\n");
  table("MountStarNew", "ID Star Skill SkillLv\n5 1 [[1,70],[1,71],[1,72]] 2\n6 1 [] 0\n");
  table("MountAwakenNew", "ID Level Skill SkillLv\n5 0 [1,72] 1\n5 1 [1,72] 2\n6 0 [1,70] 1\n");
  table("MountSkillOpensNew", "ID NeedLv VIPLv\n1 1 0\n2 9 0\n");
  table("MntSkillMkCostNew", "ID NeedItem\n0 [[500,3]]\n");
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_level = 1, .m_star = 1}, {.m_id = 7, .m_star = 1}}}});
  EXPECT_FALSE(mounts.skillsAreRed()) << "no place is open";
  // Place 1 now holds skill 70 of mount 5. That bars 71, which shares its type, while 72 may still
  // go into the empty place 2.
  receive(msg::GS2U_ShoulingSkillUpdate{{{{.m_pos = 1, .m_id = 5, .m_skill_idx = 1}, {.m_pos = 2}}}});
  EXPECT_EQ(mounts.skillOffers().size(), 3);
  EXPECT_TRUE(mounts.skillsAreRed()) << "the howl is of another type";
  EXPECT_FALSE(mounts.slots.takes(1));

  EXPECT_TRUE(mounts.canOpenForge(1));
  EXPECT_FALSE(mounts.canOpenForge(2));
  // The bit has the number of the place itself, counted from 0: place 1 needs the value 2, and 1
  // and 64 belong to other bits.
  for (auto [mask, isOpen] : {std::pair(0, false), {1, false}, {2, true}, {64, false}}) {
    receive(msg::GS2U_ShoulingUpdate{{{.m_lv = 1, .m_skill_t_mask = mask}}});
    EXPECT_EQ(mounts.isForgeOpen(1), isOpen) << mask;
  }
  receive(msg::GS2U_ShoulingUpdate{{{.m_lv = 1, .m_skill_t_mask = 2}}});
  EXPECT_FALSE(mounts.forgeIsRed());
  own(500, 3);
  EXPECT_TRUE(mounts.forgeIsRed());
  receive(msg::GS2U_ShoulingTSkillUpdate{{{{1, 5}}}});
  EXPECT_FALSE(mounts.forgeIsRed()) << "the only place is taken";
  EXPECT_EQ(mounts.forgedSkill(1).skill, 72);
  // Mount 5 hasn't awakened yet and gives level 1 of skill 72. Its row for awakening 1 promises
  // level 2.
  EXPECT_EQ(mounts.nextAwakenedSkill(*mounts.find(5)).level, 2);
  // 6 sets bits 1 and 2, so the second place is open and free. Mount 5 already serves the first
  // and mount 7 has no row in MountAwakenNew, which leaves nobody to forge with until mount 6
  // arrives.
  receive(msg::GS2U_ShoulingUpdate{{{.m_lv = 1, .m_skill_t_mask = 6}}});
  EXPECT_FALSE(mounts.forgeIsRed()) << "the goat has learnt nothing for the second place";
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 6, .m_star = 1}}}});
  EXPECT_TRUE(mounts.forgeIsRed());
  mounts.markForgeSeen();
  EXPECT_FALSE(mounts.forgeIsRed()) << "the player knows";
}

TEST_F(MountSpirit, WhatTheForgeGaveIsReadBeforeItGoesAgain) {
  table("MountAwakenNew", "ID Level Skill SkillLv\n5 0 [1,72] 1\n6 0 [1,70] 1\n");
  table("MntSkillMkCostNew", "ID NeedItem\n0 [[500,3]]\n");
  // Nine would pay for three attempts at three each, so a lack of material can't be what stops the
  // second tap.
  own(500, 9);
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_star = 1}, {.m_id = 6, .m_star = 1}}}});
  receive(msg::GS2U_ShoulingUpdate{{{.m_lv = 1, .m_skill_t_mask = 2}}});
  receive(msg::GS2U_ShoulingTSkillUpdate{{{{1, 6}}}});
  // The new mounts may bring up cards that lie over the screen, and these have to be closed before
  // a button can be pressed.
  tick();
  while (isOpen("ItemCardPanel")) back(), tick();
  MountGrowthManager::openScreen(0, 2, 4);
  tick();
  press("MountSoulPanel", "Btn_Forge");
  // This takes the request of the first press off the record, so that the check at the end sees
  // only what the second tap sends.
  sent<msg::U2GS_ShoulingSkill_T_Make>();
  receive(msg::GS2U_ShoulingSkill_T_MakeRet{});
  receive(msg::GS2U_ShoulingTSkillUpdate{{{{1, 5}}}});
  tick(0.1);
  tapAgain("MountSoulPanel", "Forge/Btn_Forge");
  EXPECT_TRUE(sentNothing());
}

}  // namespace
