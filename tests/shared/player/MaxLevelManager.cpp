/*
 * Checks how a level is written once it passes a cap, and that reaching a cap opens a panel while
 * function 196 is closed.
 */
#include "shared/player/MaxLevelManager.h"
#include "core/Module.h"
#include "schema/PlayerInfo.h"
#include "tests/Game.h"

namespace {

using Levels = Game;

TEST_F(Levels, LevelsAboveTheCapsCountAnew) {
  using namespace MaxLevelManager;
  // Counting starts at 1 again above 500 and above 900, so 900 is 400 and 901 is 1.
  for (auto [level, text] :
       {std::pair(0, "Lv. 0"),
        {500, "Lv. 500"},
        {501, "Lv. 1 (peak)"},
        {900, "Lv. 400 (peak)"},
        {901, "Lv. 1 (myth)"}})
    EXPECT_EQ(plainLevelText(level), text);
  EXPECT_EQ(plainLevelText(950, false), "50 (myth)");
  EXPECT_EQ(levelText(650), "Lv. <Image x=28 y=28 align=1 path=Atlas03/03_ic_DianFengDJ|H>150");
}

TEST_F(Levels, ACapIsExplainedUntilTheLevelsAboveItOpen) {
  callByPath("MsgManager.initGlobalMsg");
  text("MaxLevelPanel_Need", "Stage {0} above {1}");
  auto reach = [this](int64_t level) {
    receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = level});
    tick();
    return isOpen("MaxLevelPanel");
  };
  EXPECT_FALSE(reach(499));
  EXPECT_TRUE(reach(500));
  EXPECT_EQ(read("MaxLevelPanel", "Need"), "Stage 4 above 500");
  press("MaxLevelPanel", "Btn_Quit");
  // Going back to 499 makes the next 500 a new arrival at the cap.
  EXPECT_FALSE(reach(499));
  opens({196});
  EXPECT_FALSE(reach(500));
}

}  // namespace
