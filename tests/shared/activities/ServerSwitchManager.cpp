/*
 * Tests that a single switch is announced by its number and a whole list by an empty value, and
 * that the list replaces earlier switches and alone makes them count as known.
 */
#include "shared/activities/ServerSwitchManager.h"

#include "core/eventHub.h"
#include "schema/ServerSwitchManager.h"
#include "tests/Game.h"

namespace {

using namespace ServerSwitchManager;

TEST_F(InGame, SwitchesTellWhenTheyChange) {
  std::string heard;
  auto changes = eventHub::subscribe(
      changed, [&](const Value& one) { heard += one.empty() ? "all " : str(one.whole(), " "); });
  EXPECT_FALSE(knowsSwitches());
  setSwitch(7, true);
  EXPECT_TRUE(activityIsOpen(7) && !knowsSwitches());
  receive(msg::GS2U_ActivityOpenList{{{.m_activityID = 8}}});
  EXPECT_TRUE(knowsSwitches() && activityIsOpen(8) && !activityIsOpen(7));
  EXPECT_EQ(heard, "7 all ");
}

}  // namespace
