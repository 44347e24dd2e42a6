/*
 * Checks a wrapper that runs an action at once, unless the assistant is playing; then it asks the
 * player whether to stop the assistant and drops the action.
 */
#include "shared/notices/AssistantActivity.h"

#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

constexpr char path[] = "tests/shared/hosting";
const fakeFeatures::FakeFeature<1> assistant(path, "AiFridayMgr", "StopHost");

TEST_F(Game, WhoActsByHandIsAskedWhetherTheAssistantShallStop) {
  using AssistantManager::assistantActivity;
  LoadScript(path);
  text("AssistantPlay_Text097", "Stop it");
  int times = 0;
  const auto act = AssistantManager::unlessAssistantIsPlaying([&] { ++times; });
  act();
  EXPECT_EQ(times, 1);
  assistantActivity().playsNow = true;
  act();
  tick();
  press("NewConfirm", "Stop it");
  EXPECT_EQ(fakeFeatures::asked, "StopHost\n");
  EXPECT_EQ(times, 1) << "the player does it again";
  // playsNow is still set here, so acts alone lets the call through.
  assistantActivity().acts = true;
  act();
  EXPECT_EQ(times, 2) << "the assistant itself";
  fakeFeatures::forget();
}

}  // namespace
