/*
 * Checks the holy shield's levels, stages and skills through messages of the server, the contents
 * of the bag and presses on the main panel. A press sends a request, while the answer, the new
 * state and the changed bag come as separate messages, in the order that a test chooses. The
 * repetitions behind the Auto buttons depend on that order and on the time that tick lets pass.
 */
#include "features/shield/HolyShieldManager.h"

#include "schema/HolyShieldManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

using namespace HolyShieldManager;

namespace {

constexpr int64_t dust = 901, shard = 902, stone = 903, oil = 904, book = 905, scroll = 906;

struct HolyShields : InGame {
  HolyShields() {
    // Dust, shards and stones give 50, 200 and 1000 towards a level, an oil 10 towards a stage.
    // UsePrice 3 is what a missing oil costs in diamonds.
    table("ShengdunExpItemNew", "ID Exp UsePrice\n901 50 0\n902 200 0\n903 1000 0\n904 10 3\n905 7 0");
    table("ShengdunLvNew", "ID MaxLv Exp AttrAdd\n1 20 100 []\n10 20 500 []\n11 20 500 []");
    // Stages 1 and 2 belong to rank 1, stages 3 and 4 to rank 2, but the look in ShowID changes
    // only with stage 4.
    table(
        "ShengdunStarNew",
        "ID MaxLv ShowLv ShowStairs ShowID NeedItem Exp AttrAdd AddClickAttr\n"
        "1 9 1 1 1 [[904,2]] 100 [[1,10],[2,10]] [[1,1],[3,1]]\n"
        "2 9 9 1 1 [[904,2]] 100 [[1,30]] []\n"
        "3 9 1 2 1 [[904,2]] 100 [[1,50]] []\n"
        "4 9 9 2 2 [[904,2]] 100 [[1,70]] []");
    table("ShengdunShowNew", "ID Model GradeUpUI\n1 7 [1,0,0,0,0,0,0]\n2 8 [1,0,0,0,0,0,0]");
    table(
        "ShengdunSkillLvNew",
        "ID Lv LevelMax Open NeedItem Skill BuffCorr\n"
        "1 0 5 1 [[905,2]] [1,77] []\n1 1 5 1 [[905,3]] [1,77] []\n2 0 5 0 [[906,1]] [2,78] [0,0,79]");
    opens({308, 309, 310});
    ServerSwitchManager::setSwitch(252, true);
  }
  void has(int64_t level, int64_t exp, int64_t stage = 1, int64_t stageExp = 0) {
    receive(msg::GS2U_HolyShieldInfo{
        .m_level = level,
        .m_level_exp = exp,
        .m_stage = stage,
        .m_stage_exp = stageExp,
        .m_click_attr = {{1, 5}}});
  }
};

TEST_F(HolyShields, DotsStandWhereAStepCanBePaid) {
  // Level 10 takes 500, so 120 are missing: two dust give only 100, three give 150.
  has(10, 380);
  own(dust, 2);
  EXPECT_FALSE(canRaiseLevel());
  own(dust, 3);
  EXPECT_TRUE(canRaiseLevel());
  own(oil, 1);
  EXPECT_FALSE(canRaiseStage());
  own(oil, 2);
  EXPECT_TRUE(canRaiseStage());
  own(book, 2);
  EXPECT_TRUE(canLearnSkill(1));
  EXPECT_FALSE(canLearnSkill(2));
  EXPECT_FALSE(canLearnSkill(9));
  EXPECT_TRUE(canRaiseSkill());
  // The switch puts out the dots even where the items are there, and keeps the page shut.
  ServerSwitchManager::setSwitch(252, false);
  EXPECT_FALSE(isAnyRed());
  openAt(1);
  EXPECT_EQ(floatTexts(), "This isn't open yet.");
}

TEST_F(HolyShields, DiamondsMakeUpForWhatIsShortOnlyIfThePlayerLetsThem) {
  // A step takes two oils. The missing one costs 3, so 3 is just enough, and the 2 further down
  // are too few.
  has(1, 0);
  own(oil, 1);
  money(0, 3);
  openAt(2);
  press("HolyShieldMainPanel", "Step/Btn_Up");
  EXPECT_TRUE(sentNothing());
  press("HolyShieldMainPanel", "Stage/Toggle_Buy");
  EXPECT_FALSE(canRaiseStage());  // diamonds make no red dot
  press("HolyShieldMainPanel", "Step/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_HolyShieldUpStage>().m_is_use_currency, 1);
  receive(msg::GS2U_HolyShieldUpStageRet{});
  money(0, 2);
  press("HolyShieldMainPanel", "Step/Btn_Up");
  EXPECT_TRUE(sentNothing());
  tick(0.3);
  back();
  money(11, 1);                         // diamonds replace bound ones once the player agrees
  for (const int64_t stage : {2, 1}) {  // which stage the server tells while the question is open
    has(1, 0);
    tick();
    press("HolyShieldMainPanel", "Step/Btn_Up");
    tick();
    has(1, 0, stage);
    press("NewConfirm", "OK");
    EXPECT_EQ(sentNothing(), stage == 2) << "the question was about another stage";
  }
  EXPECT_EQ(sent<msg::U2GS_HolyShieldUpStage>().m_is_use_currency, 1);
}

TEST_F(HolyShields, BothLinesRiseByThemselvesAlsoRightAfterAPress) {
  has(10, 0);
  own(dust, 1);
  own(oil, 9);
  openAt(levels);
  press("HolyShieldMainPanel", "Level/Btn_Up");
  // The repetition starts while the first request is unanswered, so it has to wait for that answer
  // before it sends its own.
  press("HolyShieldMainPanel", "Level/Btn_Auto");
  sent<msg::U2GS_HolyShieldUpLevel>();
  has(10, 50);
  own(dust, 2);  // the bag has changed, and there is more dust
  receive(msg::GS2U_HolyShieldUpLevelRet{});
  tick(0.6);
  EXPECT_EQ(sent<msg::U2GS_HolyShieldUpLevel>().m_cost_list.size(), 1);
  own(dust, 0);
  receive(msg::GS2U_HolyShieldUpLevelRet{});
  tick(0.6);
  EXPECT_FALSE(autoLevelUp.isOn());

  press("HolyShieldMainPanel", "Tabs/btn_2");
  press("HolyShieldMainPanel", "Step/Btn_Up");
  press("HolyShieldMainPanel", "Step/Btn_Auto");
  sent<msg::U2GS_HolyShieldUpStage>();
  own(oil, 7);
  receive(msg::GS2U_HolyShieldUpStageRet{});
  tick(0.6);
  sent<msg::U2GS_HolyShieldUpStage>();
}

TEST_F(HolyShields, WhatWasJustUsedUpIsOfferedNoSecondTime) {
  has(10, 450);
  own(dust, 8);
  own(oil, 4);
  openAt(levels);
  press("HolyShieldMainPanel", "Level/Btn_Auto");
  // At 450 of 500 one dust is enough. Level 11 takes another 500, so the 7 that remain all go next
  // and bring 350. A request sent before the bag's news would still count 8.
  for (const auto& [eaten, exp] : {std::pair(1, 0), {7, 350}}) {  // the next level takes far more
    EXPECT_EQ(sent<msg::U2GS_HolyShieldUpLevel>().m_cost_list[0].m_num, eaten);
    has(11, exp);
    receive(msg::GS2U_HolyShieldUpLevelRet{});
    tick(1);
    EXPECT_TRUE(sentNothing()) << "the bag's news come a little later";
    own(dust, exp ? 0 : 7);
    tick(0.2);
  }
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(autoLevelUp.isOn());

  press("HolyShieldMainPanel", "Tabs/btn_2");
  press("HolyShieldMainPanel", "Step/Btn_Auto");
  sent<msg::U2GS_HolyShieldUpStage>();
  receive(msg::GS2U_HolyShieldUpStageRet{});
  tick(1);
  EXPECT_TRUE(sentNothing());
  own(oil, 2);
  tick(0.6);
  sent<msg::U2GS_HolyShieldUpStage>();
}

TEST_F(HolyShields, ADetourLeadsBackToThePageAndThenToWhereThePlayerCameFrom) {
  int64_t returns = 0;
  openAt(stages, [&] { ++returns; });
  // Taken while the page is still open, as it has to carry the player's own way back along.
  const auto back = reopening(stages);
  PlayerTabs::leave();
  EXPECT_FALSE(isOpen("HolyShieldMainPanel"));
  back();
  EXPECT_TRUE(sees("HolyShieldMainPanel", "Stage"));
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(HolyShields, TellWhatTheNextPressBrings) {
  // A press brings 20: 79 becomes 99 and stays in stage 1, where AddClickAttr alone raises
  // attribute 1 from 10 + 5 to 16. From 80 the press reaches 100, and stage 2 gives 30 + 5 + 1,
  // while attribute 2 is missing from its row.
  has(1, 0, 1, 79);
  EXPECT_EQ(nextPressGives().before, (PropertyList{{1, 15}, {2, 10}}));
  EXPECT_EQ(nextPressGives().after, (PropertyList{{1, 16}, {2, 10}}));
  has(1, 0, 1, 80);
  EXPECT_EQ(nextPressGives().after, (PropertyList{{1, 36}}));
  // Look 2 first comes with stage 4, which is of rank 2.
  EXPECT_EQ(rankOfNextLook(), 2);
  EXPECT_EQ(nextRankStage(), 4);
  const auto skills = skillEntries();
  ASSERT_EQ(skills.size(), 1);
  EXPECT_EQ(skills[0].next.level, 2);
  // The 79 is the one in BuffCorr, which goes before the 78 in Skill.
  EXPECT_EQ(skillEntries(true)[1].now.skill, 79);
  own(scroll);
  EXPECT_EQ(skillEntries().size(), 2);  // a hidden one shows when it can be learnt
}

TEST_F(HolyShields, TheFirstBookCanBeReadAtOnce) {
  // Only the hidden skill is left, so the list stays empty until the scroll comes and puts it at
  // place 0.
  table("ShengdunSkillLvNew", "ID Lv LevelMax Open NeedItem Skill BuffCorr\n2 0 5 0 [[906,1]] [2,78] []");
  openAt(skills);
  own(scroll);
  tick();
  press("HolyShieldMainPanel", "Skills/List/0");
  press("HolyShieldMainPanel", "Skills/Step/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_HolyShieldUpSkillLevel>().m_skill_id, 2);
}

TEST_F(HolyShields, ANewRankIsShownWithWhatItChanged) {
  has(5, 0, 2, 99);  // the first news after the login is no rise
  openAt(0);
  EXPECT_FALSE(isOpen("CommonArrivedPanel"));
  own(oil, 9);
  press("HolyShieldMainPanel", "Tabs/btn_2");
  press("HolyShieldMainPanel", "Step/Btn_Auto");
  sent<msg::U2GS_HolyShieldUpStage>();
  has(5, 0, 3);
  own(oil, 7);
  receive(msg::GS2U_HolyShieldUpStageRet{});
  tick();
  EXPECT_TRUE(isOpen("CommonArrivedPanel"));
  // Stage 2 gives 30 and stage 3 gives 50, each with the 5 from earlier presses on top.
  EXPECT_EQ(lastRankUp().before[1], 35);
  EXPECT_EQ(lastRankUp().after[1], 55);
  // The panel goes by itself, and the repetition rests until shortly after that.
  tick(3.2);
  EXPECT_FALSE(isOpen("CommonArrivedPanel"));
  EXPECT_TRUE(sentNothing());
  tick(0.5);
  sent<msg::U2GS_HolyShieldUpStage>();
  own(oil, 5);
  receive(msg::GS2U_HolyShieldUpStageRet{});
  tick(0.3);
  press("HolyShieldMainPanel", "Step/Btn_Up");  // its answer puts off the next step of the repetition
  sent<msg::U2GS_HolyShieldUpStage>();
  tick(0.1);
  receive(msg::GS2U_HolyShieldUpStageRet{});
  // This is 0.7 seconds after the repetition's own answer but only 0.3 after that of the press.
  // The wait counts from the later one, so the step is due only after the next tick.
  tick(0.3);
  EXPECT_TRUE(sentNothing());
  tick(0.3);
  sent<msg::U2GS_HolyShieldUpStage>();
  receive(msg::GS2U_HolyShieldUpStageRet{{7}});
  EXPECT_FALSE(autoStageUp.isOn());
}

TEST_F(HolyShields, EachAnswerTellsWhatItsOwnRequestGave) {
  text("AutoExport410", "+");
  has(10, 0);
  own(dust, 1);
  own(oil, 2);
  openAt(stages);
  // Two oils bring 20 and one dust 50. Both answers come while the levels are shown, and without
  // amounts, so each line must remember its own.
  press("HolyShieldMainPanel", "Step/Btn_Up");
  press("HolyShieldMainPanel", "Tabs/btn_1");
  press("HolyShieldMainPanel", "Level/Btn_Up");
  receive(msg::GS2U_HolyShieldUpStageRet{});
  receive(msg::GS2U_HolyShieldUpLevelRet{});
  EXPECT_EQ(floatTexts(), "+20|+50");
}

TEST_F(HolyShields, ALevelIsOnlyToldWhereOneCame) {
  has(10, 0);
  own(dust, 2);
  own(shard, 9);
  own(stone, 1);
  openAt(1);
  press("HolyShieldMainPanel", "Level/Btn_Up");
  // Of the 500 needed, both dust give 100 and two of the nine shards the other 400, so the stone
  // isn't touched.
  EXPECT_EQ(sent<msg::U2GS_HolyShieldUpLevel>().m_cost_list.size(), 2);  // dust first, then shards
  floatTexts();
  has(10, 499);
  receive(msg::GS2U_HolyShieldUpLevelRet{});
  EXPECT_EQ(floatTexts().find("The holy shield is a level higher."), std::string::npos);
  press("HolyShieldMainPanel", "Level/Btn_Up");
  has(11, 0);
  receive(msg::GS2U_HolyShieldUpLevelRet{});
  EXPECT_NE(floatTexts().find("The holy shield is a level higher."), std::string::npos);
}

}  // namespace
