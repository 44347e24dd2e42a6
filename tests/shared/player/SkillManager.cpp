/*
 * Checks when a skill can be raised, how skills add up to a score and which skill an empty button
 * takes. The fixture starts a session, fills small tables and then sends the skills, the player
 * and the coins, so each test begins with a skill 1 that can just be raised. Tests change one
 * condition at a time by sending a message again.
 */
#include "shared/player/SkillManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SkillManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

namespace {

struct Skills : Game {
  Skills() {
    SessionManager::beginSession();
    table(
        "Skill",
        "ID SkillType SkillMinMaxLv SkillScore\n"
        "100 2 [1,11] [[2,7,7],[1,10,35]]\n"  // grows by 2.5 a level
        "101 5 [1,1] [[1,40,99]]\n"
        "102 1 [1,9] [[1,1000,1000]]");
    // For career 1005 the step from level 4 costs 10 of currency 1, exactly what the fixture
    // gives. The row for level 11 exists and costs nothing, so there only the highest level, 11,
    // can forbid the raise.
    table("SkillUpg", "Lv Skill NeedLv CharaCons\n4 1 10 [[1004,1,50],[1005,1,10]]\n11 1 1 [[1005,1,0]]");
    learn(4);
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1005, .m_level = 10});
    coins(10);
  }
  void coins(int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = 1, .m_value = amount}});
  }
  void learn(int64_t level, int64_t result = 0) {
    receive(msg::GS2U_StudySkillResult{
        .m_result = result,
        .m_newSkillList = {{1, 100, level}, {2, 101, 1}, {3, 102, 1}},
        .m_bindedSkillList = {{1, 1}, {2, 2}, {3, 0}}});
  }
};

TEST_F(Skills, ASkillCanBeRaised) {
  EXPECT_TRUE(SkillManager::canRaiseSkill());
  EXPECT_FALSE(SkillManager::canRaiseSkill(2)) << "no row tells its price";
  coins(9);
  EXPECT_FALSE(SkillManager::canRaiseSkill());
  learn(11);
  EXPECT_FALSE(SkillManager::canRaiseSkill()) << "it is as high as it gets";
}

TEST_F(Skills, SkillsHaveAScore) {
  // Skills on buttons count: 10 + 7 and 40. Those of the types 1 and 5 count as well, on a button or not:
  // 1000, and the 40 once more.
  EXPECT_EQ(SkillManager::skillScore(), 17 + 40 + 40 + 1000);
  table("ErrorMessage", "ID ErrorString\n5 No!");
  learn(11, 5);
  EXPECT_EQ(floatTexts(), "No!");
  EXPECT_EQ(SkillManager::skillScore(), 1097) << "what failed changes nothing";
}

TEST_F(Skills, AnEmptyButtonTakesTheSkillThatWasPicked) {
  receive(msg::GS2U_BindPlayerSkillResult{.m_bindedSkillList = {{1, 1}, {2, 0}, {3, 0}}});
  // Presses the second button and returns the skill that was asked for. The answer leaves the
  // button empty, so the next call starts from the same state.
  auto put = [this] {
    press("SkillPanel", "Places/1");
    const auto request = sent<msg::U2GS_BindPlayerSkill>();
    receive(msg::GS2U_BindPlayerSkillResult{.m_bindedSkillList = {{1, 1}, {2, 0}, {3, 0}}});
    tick(0.3);
    return request.m_skill_index;
  };
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1005, .m_level = 20});
  SkillManager::SkillPanel.Open();
  EXPECT_EQ(put(), 2) << "the first one has a button";
  for (const bool goesElsewhere : {false, true}) {
    press("SkillPanel", "Skills/0");
    // A picked skill must survive a way that leads through the same screen and back. It holds for
    // one press only: the next one asks for skill 2 again.
    if (goesElsewhere) {
      const WayBack way = wayFrom("SkillPanel");
      way.leave();
      SkillManager::SkillPanel.Open();
      SkillManager::SkillPanel.Close();
      way.back();
    }
    EXPECT_EQ(put(), 1) << "the player wants it there";
    EXPECT_EQ(put(), 2);
  }
}

}  // namespace
