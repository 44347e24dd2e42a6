/*
 * Checks how bloodlines are activated, fed and taught skills, by what the manager tells, what its
 * screens show and what is sent to the server. The fixture sets up a few bloodlines that each
 * stand for one case, such as one that isn't offered or one that costs nothing, and has() then
 * brings bloodline 5 to a given state. Many tests follow a meal through its steps: a press sends
 * the request, the new level arrives, and the answer comes after it. Several of them let news
 * arrive while the screen is covered or while the player looks at something else.
 */
#include "features/bloodlines/BloodlineManager.h"

#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace BloodlineManager;

namespace {

constexpr int64_t seal = 901, drop = 902, pearl = 903, scroll = 904;

struct Bloodlines : InGame {
  // Level 59 is one short of what type 2 and bloodline 8 ask for.
  Bloodlines() : InGame(59) {
    table("BloodLlineageType", "ID Open OpenLevel BloodID\n1 1 1 [5,6]\n2 1 60 [7]\n3 1 1 [8]");
    // LevelMaterial gives an item and its experience: 300 for a drop, 1000 for a pearl. Bloodline
    // 9 belongs to no type here and has no price.
    table(
        "BloodLlineageBase",
        "ID Open Condition Consume LevelMaterial Skill AfterSpecial BeforeSpecial InSpecial LineSpecial\n"
        "5 1 [] [0,901,2] [[902,300,0],[903,1000,1]] [[1,2],[2,2]] Lit Next Reached Line\n"
        "6 0 [] [0,901,1] [] [] Lit Next Reached Line\n"
        "7 1 [] [0,901,1] [] [] Lit Next Reached Line\n"
        "8 1 [1,60] [0,901,1] [] [] Lit Next Reached Line\n"
        "9 1 [] [] [] [] Lit Next Reached Line");
    // Level 1 names the same kind of attribute twice. Level 3 is the highest and begins a new step
    // without stars.
    table(
        "BloodLlineageLevel",
        "BloodID BloodLevel MaxLv Step Star Exp AttrAdd\n"
        "5 1 3 1 0 1000 [[1,10],[1,5]]\n5 2 3 1 1 1000 [[1,20]]\n5 3 3 2 0 0 [[1,30]]");
    // The row of a skill's level holds the price of the next one. Skill 2 has an empty price.
    table(
        "BloodLlineageSkill",
        "BloodID SkillOrder SkillLevel MaxLv Consume Skill\n5 1 0 1 [904,1] [[1,77]]\n"
        "5 1 1 1 [904,2] [[1,77]]\n"
        "5 2 0 1 [] [[2,78]]");
    opens({367});
    ServerSwitchManager::setSwitch(466, true);
  }
  // Each skill is given by its order and its level. Left out, the skills count as locked.
  void has(int64_t level, int64_t exp = 0, List<msg::Bloodline::Skills> skills = {}) {
    receive(msg::GS2U_BloodInfoSync{{{5, level, exp, skills}}});
  }
};

TEST_F(Bloodlines, DotsOnlyStandWhereThePlayerCanDoSomething) {
  own(seal, 1);
  EXPECT_FALSE(isRed());  // 5 costs two seals; 6 isn't offered; the type of 7 opens later
  EXPECT_FALSE(nextActivation(8).can());
  EXPECT_TRUE(nextActivation(9).can());  // it costs nothing
  own(seal, 2);
  EXPECT_TRUE(isRed());

  has(1, 100);
  EXPECT_FALSE(isBloodlineRed(5));
  own(drop, 2);
  EXPECT_FALSE(isBloodlineRed(5));  // the drops give 600 of the 900 that are missing
  // The pearl alone gives 1000, more than the missing 900.
  own(pearl, 1);
  EXPECT_TRUE(isLevelRed(5));
  own(scroll);
  EXPECT_FALSE(areSkillsRed(5));  // they are locked
  has(3, 0, {{1, 0}});
  EXPECT_FALSE(isLevelRed(5));  // it has its highest level
  EXPECT_TRUE(areSkillsRed(5));
  // This is the skill's highest level, so the scroll that is still there has no use.
  has(3, 0, {{1, 1}});
  EXPECT_FALSE(areSkillsRed(5));
}

TEST_F(Bloodlines, AttributesOfOneKindAddUp) {
  EXPECT_TRUE(attributesOfAll().empty());
  EXPECT_EQ(battleValueOf(5), 0);
  // Level 1 gives 10 and 5 of the same kind.
  has(1);
  EXPECT_EQ(attributesOfAll()[1], 15);
}

TEST_F(Bloodlines, AttributesStandInTheOrderOfTheirTable) {
  // Kind 3 stands before kind 1 here, so sorting by kind would turn the order round.
  table(
      "BloodLlineageLevel",
      "BloodID BloodLevel MaxLv Step Exp AttrAdd\n5 1 2 1 1000 [[3,10],[1,100]]\n5 2 2 1 0 [[3,20],[1,200]]");
  openBloodlines(1);
  has(1);
  EXPECT_EQ(column("BloodSourceMainPanel", "Growth/Attributes", "After"), "20|200");
  has(2);
  EXPECT_EQ(column("BloodSourceMainPanel", "Top/Attributes", "Value"), "20|200");
}

TEST_F(Bloodlines, TheScreenOpensAtTheTypeThatIsAskedFor) {
  openBloodlines(2);  // this type opens at a later level
  EXPECT_TRUE(sees("BloodSourceMainPanel", "Activation/Btn_Up"));
  // Type 3 holds bloodline 8 alone.
  openBloodlines(3);
  EXPECT_FALSE(sees("BloodSourceMainPanel", "Activation/Btn_Up"));  // it asks for level 60
}

TEST_F(Bloodlines, TheScreenFollowsTheServer) {
  text("XMText010", "None yet");
  openBloodlines(1);
  press("BloodSourceMainPanel", "Btn_View");
  EXPECT_EQ(read("BloodSourceViewPanel", "Tip"), "None yet");
  back();
  // The news comes while the screen is covered, and the screen must have caught up once it shows
  // again.
  unseen([this] { has(1); });
  EXPECT_FALSE(sees("BloodSourceMainPanel", "Activation"));
  EXPECT_TRUE(sees("BloodSourceMainPanel", "Growth"));
  press("BloodSourceMainPanel", "Btn_View");
  EXPECT_FALSE(sees("BloodSourceViewPanel", "Tip"));
}

TEST_F(Bloodlines, ASkillIsLearntForItsPrice) {
  const std::string_view screen = "BloodSourceMainPanel";
  has(2, 0, {{1, 0}, {2, 0}});
  own(scroll);
  openBloodlines(1);
  // Opening the screen may send requests of its own, which sentNothing() must not see.
  forgetSent();
  // An empty price means that bloodline 9 is free, but a skill with an empty price can't be
  // learnt.
  press(screen, "Skills/List/1/Icon/SkillPrefab/Btn_SkillBg");
  press(screen, "Skills/Detail/Btn_Up");
  EXPECT_TRUE(sentNothing());  // the table lacks its price
  press(screen, "Skills/List/0/Icon/SkillPrefab/Btn_SkillBg");
  press(screen, "Skills/Detail/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_BloodSkillAddLevelReq>().m_order, 1);
}

TEST_F(Bloodlines, AreFedUntilTheServerRefuses) {
  own(drop, 9);
  has(1, 100);
  openBloodlines(1);
  send(msg::U2GS_ActiveBloodlineReq{3});
  forgetSent();
  // Feeding must not count as switched on when its first request couldn't leave, since no answer
  // would ever carry it on.
  headless::net::setReady(false);
  press("BloodSourceMainPanel", "Growth/Btn_Auto");
  EXPECT_FALSE(autoFeeding.isOn()) << "nothing went out";
  headless::net::setReady(true);
  press("BloodSourceMainPanel", "Growth/Btn_Auto");
  const auto meal = sent<msg::U2GS_BloodlineAddExpReq>();
  // 900 are missing, which is three times 300.
  EXPECT_EQ(meal.m_costs[0].m_num, 3);  // no more than the level needs
  has(2);
  own(drop, 6);
  receive(msg::GS2U_BloodlineAddExpRet{});
  EXPECT_TRUE(autoFeeding.isOn());
  // The next meal has to be out 0.4 seconds after the answer.
  tick(0.4);
  sent<msg::U2GS_BloodlineAddExpReq>();
  receive(msg::GS2U_BloodlineAddExpRet{.m_err_code = 7});
  EXPECT_FALSE(autoFeeding.isOn());
  // More than long enough for another meal, if feeding still went on.
  tick(1);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Bloodlines, WhatWasFedCelebratesOnlyWhileItShows) {
  // Bloodline 9 joins type 1, so that the list has a second entry to look at.
  table("BloodLlineageType", "ID Open OpenLevel BloodID\n1 1 1 [5,9]");
  own(drop, 9);
  has(1);
  openBloodlines(1);
  // In the first round the player looks at another bloodline before the answer, in the second they
  // stay. By then the level is 2 already, so the effects follow from the answer to the meal and
  // not from a rise in level.
  for (bool showsAnother : {true, false}) {
    press("BloodSourceMainPanel", "Growth/Btn_Up");
    if (showsAnother) press("BloodSourceMainPanel", "List/1");
    headless::announcements().clear();
    has(2);
    receive(msg::GS2U_BloodlineAddExpRet{});
    const auto effects = std::ranges::count(
        headless::announcements(), headless::HostAnnouncement::effect, &headless::HostAnnouncement::kind);
    EXPECT_EQ(effects == 0, showsAnother);
    press("BloodSourceMainPanel", "List/0");
  }
}

TEST_F(Bloodlines, TheNextStepShowsThoughItCameUnseen) {
  own(drop, 9);
  has(2);
  openBloodlines(1);
  tick();
  // This point of the diagram is lit at level 2, which has one star, and grey at level 3, where
  // the next step begins with none.
  auto isGrey = [] {
    return headless::widget(
               headless::find(headless::findScreen("BloodSourceMainPanel"), "Diagram/Now/Point2/Spot"))
        .grey;
  };
  EXPECT_FALSE(isGrey());
  press("BloodSourceMainPanel", "Growth/Btn_Up");
  has(3);
  receive(msg::GS2U_BloodlineAddExpRet{});
  EXPECT_FALSE(isGrey()) << "it moves on";
  // The movement runs out while the screen is covered, and the new step must stand there
  // afterwards.
  unseen([this] { tick(2); });
  EXPECT_TRUE(isGrey());
}

TEST_F(Bloodlines, ThePictureGoesOnAfterARefusedMeal) {
  own(drop, 9);
  has(1);
  openBloodlines(1);
  tick();
  press("BloodSourceMainPanel", "Growth/Btn_Up");
  // The refusal comes as the general error and not as an answer to the meal. The next level then
  // arrives without any answer and must still be celebrated.
  receive(msg::GS2U_GenErrorNotify{7});
  headless::announcements().clear();
  has(2);
  tick();
  EXPECT_NE(
      std::ranges::count(
          headless::announcements(), headless::HostAnnouncement::effect, &headless::HostAnnouncement::kind),
      0);
}

TEST_F(Bloodlines, ADetourFromTheirBagLeadsBackToIt) {
  // Jump 7 is the way to get item 902. It opens function 182, the player's own screen.
  table("Item", "ID Name BagType GetWay\n902 Drop 36 [7]");
  table("BagLimit", "ID NumBase\n36 12");
  table("Jump", "ID OpenAction\n7 182");
  opens({182, 367});
  receive(msg::GS2U_item_bag_change{bag, 100, 0, {{21, drop, 1}}, {}});
  openBloodlines(3);
  tick();
  press("BloodSourceMainPanel", "Btn_Bag");
  press("BloodSourceBagPanel", "Drop x1");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("BloodSourceMainPanel"));
  // The number changes during the detour, so the bag that returns must show what is there now and
  // not what it showed before.
  receive(msg::GS2U_item_bag_change{bag, 100, 0, {{21, drop, 7}}, {}});
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("BloodSourceMainPanel") && isOpen("BloodSourceBagPanel"));
  press("BloodSourceBagPanel", "Drop x7");
}

}  // namespace
