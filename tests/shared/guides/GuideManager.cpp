/*
 * Checks which functions count as open, what a locked one tells the player, and when an opened one
 * is presented. The server opens functions by a list or one at a time, but a condition in the
 * function's row or a switch can still hold it back. The tests send these messages and then read
 * the locks, the floating texts, the menu buttons and the queue from functionsToShow.
 */
#include "shared/guides/GuideManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "schema/GuideManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "tests/Game.h"

namespace {

using GuideManager::isLocked;

struct Functions : Game {
  Functions() {
    table(
        "Openaction",
        "ID Name photoy Type1 Describe Describe2 Describe3 Describe4\n"
        "48 Pets 0 [] \"Soon: \" later 0 \"at level 5\"\n"
        "99 Teams 1 [] \"\" \"\" 0 \"\"\n"
        "82 Mounts 1 [[5,3]] \"\" \"\" why plain\n"
        "283 War 0 [] \"\" \"\" 0 \"\"\n");
    text("why", "The stable is closed");
    callByPath("MsgManager.initGlobalMsg");
  }
};

TEST_F(Functions, AreLockedUntilTheServerOpensThem) {
  EXPECT_TRUE(isLocked(48) && isLocked(999) && isLocked(0));
  EXPECT_TRUE(logged("检查功能开放 id 为空"));
  // The first text joins Describe and Name. For the reason, Describe3 is a text key that goes
  // before the plain Describe4: 82 shows the text of why, while 48 has 0 there and shows its last
  // column.
  EXPECT_TRUE(
      GuideManager::showLocked(48) && GuideManager::showWhyLocked(48) && GuideManager::showWhyLocked(82));
  EXPECT_FALSE(GuideManager::showLocked(999));
  EXPECT_EQ(floatTexts(), "Soon: Pets|at level 5|The stable is closed");
  // Describe2 gives the text for 48. There is no row 5, so a name is made from the number.
  EXPECT_EQ(GuideManager::lockText(48) + GuideManager::lockText(5), "laterFunction 5");

  opens({48, 999, 283});
  EXPECT_FALSE(isLocked(48) || isLocked(999) || GuideManager::showLocked(48));
  EXPECT_TRUE(isLocked(283)) << "the servers haven't merged yet";
  EXPECT_FALSE(GuideManager::showLocked(283));
  opens({});
  EXPECT_FALSE(isLocked(48)) << "the list locks nothing";
  // A single opening is refused for an id without a row, whereas the list above did open 999.
  receive(msg::GS2U_openFunction{.m_funcID = 7});
  EXPECT_TRUE(isLocked(7) && logged("功能开放的id错误：7"));

  AnyModuleState::renewAccount();
  EXPECT_TRUE(isLocked(48));
}

TEST_F(Functions, SomeWaitForTheirDay) {
  constexpr double day = 86400;
  timer::set_cur_ser_time(10 * day);
  // Row 82 asks for day 3. If day 9 is the first, day 10 is the second and day 11 the third.
  receive(msg::GS2U_VariantDataSet{3, {{3, int64_t(9 * day)}}});
  const MainMenuEntry* mounts = *std::ranges::find(
      MainMenuEntry::all(), 82, [](auto entry) { return entry->definition.gate.functionId; });
  receive(msg::GS2U_openFunction{.m_funcID = 82});
  // The server's word is enough to unlock it, but neither its button nor its presentation may come
  // before the day does.
  EXPECT_TRUE(!isLocked(82) && mounts->buttons().empty());
  EXPECT_TRUE(GuideManager::functionsToShow().empty()) << "its guide would point at nothing";

  timer::set_cur_ser_time(11 * day);
  tick(1);
  EXPECT_EQ(mounts->buttons().size(), 1);
  EXPECT_EQ(GuideManager::functionsToShow().size(), 1);
  GuideManager::markShown(82);
  EXPECT_TRUE(GuideManager::functionsToShow().empty());
}

TEST_F(Functions, OneIsOnlyMarkedOpenWhileItsSwitchIsOff) {
  table("Openaction", "ID Name photoy Type1\n73 Tomorrow 1 []");
  receive(msg::GS2U_openFunction{.m_funcID = 73});
  EXPECT_EQ(GuideManager::functionsToShow().size(), 1) << "nobody has told the switches";
  // Empties the queue, so the next opening is judged on its own. The list of switches that follows
  // names only 17, which turns that of 73 off.
  GuideManager::markShown(73);
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{17}}});
  receive(msg::GS2U_openFunction{.m_funcID = 73});
  EXPECT_TRUE(GuideManager::functionsToShow().empty());
}

TEST_F(Functions, TeamsOfGuildsCoverNothing) {
  receive(msg::GS2U_openFunction{.m_funcID = 99});
  EXPECT_TRUE(isOpen("GuildTeamMainPanel"));
  EXPECT_FALSE(sees("GuildTeamMainPanel", "Btn_Quit"));
}

}  // namespace
