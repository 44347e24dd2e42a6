/*
 * Tests constellations from their tables to their screens: activation and stars, mounts as guards,
 * skills and the holes that take them, red dots, detours and jumps. The fixture loads the tables,
 * begins a session and opens the function together with its activity, since both are needed. Tests
 * then set the state with server messages, through the helpers own, is and mounts, and compare
 * queries, widgets and the requests sent.
 */
#include "features/constellations/ConstellationManager.h"

#include "features/constellations/ConstellationGuards.h"
#include "features/constellations/ConstellationSkills.h"
#include "schema/MountGrowthManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/cells/Markup.h"
#include "shared/start/SessionManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace ConstellationManager;

namespace {

constexpr int64_t lion = 1930201, heron = 1930202, hydra = 1930203, dust = 901;

// The hydra lacks a row in a table, so the game leaves it out. The lion and the heron take mounts as guards
// in their first two places.
struct Constellations : Game {
  Constellations() {
    std::string weights = "[10]";
    // With the one above this makes 55 equal weights.
    for (int64_t i = 0; i < 54; ++i) weights += ",[10]";
    table("globalSetupText", str("ID\tParam2\nFightValuePara\t[", weights, "]\n"));
    table(
        "ConstellationBase",
        "ID Open Rank Consume InitStar\n1930203 1 1 [901,1] 1\n1930202 1 3 [] 1\n1930201 1 2 [901,2] 1");
    table(
        "ConstellationStar",
        "ID Star StarMax NeedItem UnlockGuardPosit\n"
        "1930201 1 3 [901,3] 1\n1930201 2 3 [901,4] 2\n1930201 3 3 [] 2\n1930202 1 3 [] 1\n1930203 1 3 [] 1");
    // The hydra gets one guard place where the others get four, and this is the row it lacks.
    std::string guards = "ID GuardOrder GuardType GuardGrade\n1930203 1 1 0\n";
    for (int64_t id : {lion, heron})
      for (int64_t position = 1; position <= 4; ++position)
        guards += str(id, " ", position, " ", position < 3 ? 1 : 3, " ", position == 2 ? 1 : 0, "\n");
    // Places 1 and 2 have GuardType 1 and the others 3. Place 2 alone has GuardGrade 1, which
    // mount 12 meets with its RareType 1 and mounts 11 and 13 don't.
    table("ConstellationGuard", guards);
    // The last number of a skill is the guard place that wakes it, and GuardStar is the sum of the
    // guards' stars from which the row holds. DefSkill gives what is shown while the skill sleeps.
    // The third skill of the first row is cut short.
    table(
        "ConstellationSkill",
        "ID GuardStar SkillId DefSkill\n"
        "1930201 0 [[1,71,0,1,0,1],[1,72,0,1,0,2],[1]] [81,82,83]\n"
        "1930201 5 [[1,71,0,2,0,1],[1,72,0,2,0,2]] [81,82]\n1930202 0 [] []\n1930203 0 [] []");
    table("ConstellationSkillHole", "ID NeedWay MountLv NeedItem\n1 1 2 [[2,1,50]]\n2 2 3 []\n3 1 1 []");
    table(
        "MountBaseNew",
        "ID Open RareType StarIniti AttrBase\n11 1 0 0 [[1,100]]\n12 1 1 0 [[1,300]]\n13 1 0 0 [[1,200]]");
    callByPath("Variant.Init");
    SessionManager::beginSession();
    receive(msg::GS2U_VariantDataSet{1, {{150, 10000}, {151, 10000}}, {}});  // attributes count in full
    opens({325});
    receive(msg::GS2U_ActivityOpenList{{{436}}});
  }
  void own(int64_t item, int64_t count) {
    // The item is stored under the fixed id 1, so a second call sets the count anew instead of
    // adding to it.
    receive(msg::GS2U_item_bag_change{.m_bag_type = 1, .m_update_item_list = {{1, item, count}}});
  }
  void is(int64_t id, int64_t star, List<msg::GuardSlot> guards = {}) {
    receive(msg::GS2U_constellation_info{{{.m_id = id, .m_star = star, .m_guard = guards}}, {}});
  }
  void mounts(List<std::pair<int64_t, int64_t>> stars) {
    msg::GS2U_MountNewUpdate news;
    for (const auto& [id, star] : stars) news.m_list.push_back({.m_id = id, .m_level = 1, .m_star = star});
    receive(news);
  }
};

TEST_F(Constellations, WhatIsDamagedCostsOnlyItself) {
  ASSERT_EQ(allConstellations().size(), 2);
  // Places 0 and 5 lie outside the four guard places, and position 9 has no row among the three
  // holes. These entries are dropped while the rest of the same message counts.
  receive(msg::GS2U_constellation_info{
      {{.m_id = hydra, .m_star = 1},
       {.m_id = heron, .m_star = 9, .m_guard = {{0, 5}, {5, 5}, {2, 0}}},
       {.m_id = lion, .m_star = 2}},
      {{.m_position = 9}, {.m_position = 1}}});
  // 9 from the heron and 2 from the lion; the hydra's star isn't counted.
  EXPECT_EQ(totalStars(), 11);
  EXPECT_FALSE(nextStar(*find(heron)).can());
  // A place the server didn't name has no value, while a named but empty one gives 0.
  EXPECT_EQ(guardAt({heron, 1}), std::nullopt);
  EXPECT_EQ(guardAt({heron, 2}), 0);
  EXPECT_EQ(skillHoles().firstFree(), 1);
}

TEST_F(Constellations, RiseAsLongAsTheNextStarHasAPrice) {
  EXPECT_EQ(listedIds(), List<int64_t>{lion});  // the heron appears in the next season
  // Activation costs 2 dust, so 1 isn't enough and 4 is.
  own(dust, 1);
  EXPECT_FALSE(isRed());
  own(dust, 4);
  EXPECT_TRUE(isRed());
  receive(msg::GS2U_constellation_up_star_ret{{.m_id = lion}});
  EXPECT_TRUE(find(lion)->isActive);
  // The bag still says 4, which covers the 3 for the second star.
  EXPECT_TRUE(nextStar(*find(lion)).can());
  text("Sb_text70", "One more star");
  // Reading the texts also clears them, so the check below sees only what the answer brings.
  floatTexts();
  receive(msg::GS2U_constellation_up_star_ret{{.m_id = lion}});  // the answer comes before the new star
  EXPECT_EQ(floatTexts(), "One more star");
  receive(msg::GS2U_constellation_update_star{lion, 3});
  EXPECT_TRUE(nextStar(*find(lion)).isFull());
  EXPECT_FALSE(starsAreRed());
}

TEST_F(Constellations, APriceInCoinsFollowsThePurse) {
  // Item 1001 stands for currency 1, so the price is compared with the purse and not with the bag.
  table("ConstellationStar", "ID Star StarMax NeedItem\n1930201 1 3 [1001,5]\n1930201 2 3 [1001,7]");
  receive(msg::GS2U_currency_update{{.m_id = 1, .m_value = 6}});
  is(lion, 1);
  openConstellation(0, lion);
  tick();
  auto price = [&] { return read("XZPanel", "Star/Costs/0/Count"); };
  EXPECT_EQ(price(), Markup::inGreen("6/5"));
  receive(msg::GS2U_constellation_update_star{lion, 2});
  receive(msg::GS2U_constellation_up_star_ret{{.m_id = lion}});
  // 6 less the 5 paid. The open panel has to redraw for this message too, or it would go on
  // showing 6.
  receive(msg::GS2U_currency_update{{.m_id = 1, .m_value = 1}});  // the money left comes last
  EXPECT_EQ(price(), Markup::inRed("1/7"));
}

TEST_F(Constellations, GuardsAreThoseWhoGuardNothingElse) {
  is(lion, 3, {{1, 0}, {2, 0}});
  EXPECT_FALSE(guardsAreRed());
  // The row of star 2 names place 2, and the place opens with the star after it.
  EXPECT_EQ(unlockStar({lion, 2}), 3);
  mounts({{11, 1}, {12, 1}});
  // The stronger mount comes first: 12 adds 300 and 11 adds 100.
  EXPECT_EQ(candidates({lion, 1}), (List<int64_t>{12, 11}));
  EXPECT_EQ(candidates({lion, 2}), List<int64_t>{12});  // mount 11 isn't rare enough
  EXPECT_TRUE(isRed());
  // With mount 12 guarding the heron, 11 is the only one free. It will do for place 1 but not for
  // place 2.
  is(heron, 1, {{1, 12}});
  EXPECT_TRUE(isGuardPlaceRed({lion, 1}));
  EXPECT_FALSE(isGuardPlaceRed({lion, 2}));

  is(heron, 1, {{1, 0}});
  // Mount 12 is the best for both places, but place 2 can take no other. Filling place 1 first
  // would leave place 2 empty.
  setBestGuards(lion);
  EXPECT_EQ(
      sent<msg::U2GS_constellation_battle_guard_one>().m_guard_list,
      (List<msg::GuardSlot>{{2, 12}, {1, 11}}));
}

TEST_F(Constellations, GuardsWakeTheSkillsThatHolesTake) {
  is(lion, 2, {{1, 0}, {2, 0}});
  EXPECT_EQ(skills(*find(lion))[0].skill, 81);
  mounts({{11, 2}, {12, 3}});
  // One guard with 2 stars: the row from 0 holds, and only the skill of place 1 is awake.
  is(lion, 2, {{1, 11}});
  EXPECT_EQ(skills(*find(lion))[0].level, 1);
  EXPECT_EQ(skills(*find(lion))[1].level, 0);
  // This names place 2 alone, and the guard of place 1 stays. Their stars make 2 + 3 = 5, so the
  // row with level 2 holds.
  is(lion, 2, {{2, 12}});
  EXPECT_EQ(skills(*find(lion))[1].level, 2);

  EXPECT_FALSE(lockedHolesAreRed());  // a hole without a price needs no dot
  receive(msg::GS2U_currency_update{{.m_id = 1, .m_value = 50}});
  // The 50 coins match the price of hole 1. Once the offer has been seen the dot goes out, though
  // the hole is still locked.
  EXPECT_TRUE(lockedHoleIsRed(1));
  markOfferSeen(1);
  EXPECT_FALSE(lockedHolesAreRed());

  EXPECT_FALSE(emptyHolesAreRed());
  // Hole 3 is open and empty from here on. A dot needs such a hole as well as an awake skill that
  // is in none.
  receive(msg::GS2U_constellation_update_skill{{3, 0, 0}});
  EXPECT_TRUE(emptyHolesAreRed());
  ConstellationSkillPanel.Open(lion);
  tick();
  press("XZSkillPanel", "Holes/2");  // the empty hole with the red dot
  EXPECT_EQ(sent<msg::U2GS_constellation_equip_skill>().m_skill_position_id, 3);
  receive(msg::GS2U_constellation_equip_skill_ret{});
  receive(msg::GS2U_constellation_update_skill{{3, 72, lion}});
  receive(msg::GS2U_constellation_update_skill{{1, 71, lion}});
  EXPECT_EQ(holeOf(skills(*find(lion))[0]), 1);
  EXPECT_FALSE(emptyHolesAreRed());
  text("XZSkillPanel_InHole", "In hole {0}");
  floatTexts();
  press("XZSkillPanel", "Skills/0");
  EXPECT_EQ(floatTexts(), "In hole 1");
  // Skill 71 is free again and hole 1 is empty, so both halves of the condition hold.
  receive(msg::GS2U_constellation_update_skill{{1, 0, lion}});
  EXPECT_TRUE(emptyHolesAreRed());
}

TEST_F(Constellations, OnlyActiveOnesPutTheirSkillsToWork) {
  // The 0 at the end of the skill ties it to no guard place, so being inactive is the one thing
  // that holds it back.
  table("ConstellationSkill", "ID GuardStar SkillId DefSkill\n1930201 0 [[1,71,0,1,0,0]] [81]");
  receive(msg::GS2U_constellation_update_skill{{1, 0, 0}});
  ConstellationSkillPanel.Open(lion);
  tick();
  // Opening the panel may send requests of its own, which would spoil the check for silence.
  forgetSent();
  press("XZSkillPanel", "Skills/0");
  EXPECT_EQ(floatTexts(), "This constellation isn't active yet.");
  EXPECT_TRUE(sentNothing());
  is(lion, 1);
  press("XZSkillPanel", "Skills/0");
  EXPECT_EQ(sent<msg::U2GS_constellation_equip_skill>().m_skill_id, 71);
}

TEST_F(Constellations, SkillsOfAClosedOneLightNoDot) {
  table("ConstellationBase", "ID Open Rank Consume InitStar\n1930202 1 3 [] 1\n1930201 0 2 [] 1");
  mounts({{11, 2}});
  is(lion, 2, {{1, 11}});
  receive(msg::GS2U_constellation_update_skill{{1, 0, 0}});
  // Makes sure that the skill is awake and could fill the hole. Otherwise the dot would be out for
  // another reason.
  ASSERT_EQ(skills(*find(lion))[0].level, 1);
  EXPECT_FALSE(emptyHolesAreRed()) << "no screen lists them";
}

TEST_F(Constellations, ANewOneIsCelebrated) {
  table(
      "ConstellationBase",
      "ID Open Rank Consume InitStar BackEffect ActivationEffect\n1930201 1 2 [] 1 VFX/glow VFX/birth");
  openConstellation(0, lion);
  tick();
  EXPECT_TRUE(sees("XZPanel", "Effect/glow"));
  EXPECT_FALSE(sees("XZPanel", "Effect/birth"));
  receive(msg::GS2U_constellation_up_star_ret{{.m_id = lion}});
  EXPECT_TRUE(sees("XZPanel", "Effect/birth"));
}

TEST_F(Constellations, ADetourKeepsWhereThePlayerCameFrom) {
  int64_t returns = 0;
  openConstellation(0, lion, [&] { ++returns; });
  tick();
  const WayBack way = wayBackTo(lion);
  // Leaving for a detour closes the screen without calling the callback. It is kept for the real
  // way out, so the count at the end is 1 and not 2.
  way.leave();
  EXPECT_FALSE(find(lion)->isActive);
  receive(msg::GS2U_constellation_up_star_ret{{.m_id = lion}});
  way.back();
  tick();
  // The screen is built anew from the present state: the lion became active meanwhile, so its
  // stars take the place of the activation.
  EXPECT_TRUE(sees("XZPanel", "Star") && !sees("XZPanel", "Activation"));
  press("XZPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Constellations, JumpsLeadToTheirScreensWhileTheyAreOpen) {
  table("Jump", "ID OpenAction Pram1\n1 325 4\n2 325 5\n3 325 2\n4 325 3");
  for (int64_t jump : {1, 2, 3, 4}) UIJumpManager::jumpTo(jump);
  tick();
  for (auto screen : {"XZPanel", "XZGuardPanel", "XZSkillPanel", "XZSoulUpPanel", "XZResolvePanel"})
    EXPECT_TRUE(isOpen(screen)) << screen;
  // Closes the screens, so that the last check tells whether the jump opened one and not whether
  // one was left over.
  wayBackTo(lion).leave();
  // The function itself stays open; taking the activity away is enough to close the
  // constellations.
  receive(msg::GS2U_ActivityOpenList{{}});
  EXPECT_FALSE(ConstellationManager::isOpen());
  UIJumpManager::jumpTo(1);
  tick();
  EXPECT_FALSE(isOpen("XZPanel") || isOpen("XZGuardPanel"));
}

}  // namespace
