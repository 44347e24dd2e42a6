/*
 * Checks that an action wrapped by unlessHosted runs at once for the player or the assistant
 * itself, but while the assistant hosts, a player's action gives way to a question.
 */
#include "shared/notices/Hosting.h"

#include "tests/Feature.h"
#include "tests/Game.h"

namespace {

constexpr char path[] = "tests/shared/hosting";
const standIns::Feature<1> assistant(path, "AiFridayMgr", "StopHost");

TEST_F(Game, WhoActsByHandIsAskedWhetherTheAssistantShallStop) {
  using AssistantManager::plays;
  LoadScript(path);
  text("AssistantPlay_Text097", "Stop it");
  int times = 0;
  const auto act = AssistantManager::unlessHosted([&] { ++times; });
  act();
  EXPECT_EQ(times, 1);
  plays().hosts = true;
  act();
  tick();
  press("NewConfirm", "Stop it");
  EXPECT_EQ(standIns::asked, "StopHost\n");
  EXPECT_EQ(times, 1) << "the player does it again";
  // hosts stays true, so it is acts that lets this call run.
  plays().acts = true;
  act();
  EXPECT_EQ(times, 2) << "the assistant itself";
  standIns::forget();
}

}  // namespace
