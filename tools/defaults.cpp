// Tests the functions in defaults/, which replace what an engine lacks, with the smallest engine:
// host/example.
#define main enterTheCity
#include "../host/example/engine.cpp"
#undef main

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "host/HostTaskManager.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/ScriptHostManager.h"

#ifdef MODULE
#error "an engine may have a macro of that name"
#endif

using namespace layer;

// Made from the number, so that checkInlineTexts() can tell which item was looked up.
std::string ScriptCallHost::GetItemName(int64_t itemId) { return str("item ", itemId); }
int64_t Clock::UtcOffset(int64_t) { return 3 * 3600; }
// Both have constant initial values, so they are valid even while the constructors of other static
// objects run.
static bool isThere = false, isAskedAhead = false;
bool host::IsDesktop() {
  // Stays true once a call has come before main() sets isThere.
  isAskedAhead |= !isThere;
  return false;
}
static std::string floating;
void ScriptCallHost::ShowFloatText(std::string_view text) { floating = text; }
int64_t ScriptCallHost::GetCurrentSceneMapAI() { return MapAi::storyMap; }
static int connectionsLost = 0;
// Counts instead of disconnecting; checkEndsOfFights() relies on nothing else having raised the
// number before it.
void GameSceneManager::SetHeartBeatOutTime() { ++connectionsLost; }

namespace {

int failures = 0;
// A failed check is printed and counted, and the checks after it still run.
void expect(bool holds, std::string_view what) {
  if (holds) return;
  std::cout << "not so: " << what << "\n";
  ++failures;
}
void pass(double seconds) {
  // Rounding may add a frame, so the checks wait somewhat longer than what they wait for.
  for (; seconds > 0; seconds -= 0.1) frame(0.1);
}

void checkCountdowns() {
  const Node clock = make("Clock"), other = make("Other"), gone = make("Gone");
  std::string ended;
  clock.countDown("{0}", 1, Node::Timer::seconds, [&] { ended += "early "; });
  // Replaces the countdown that the same node began above, so "early" must never be added.
  clock.countDown("{0}", 2, Node::Timer::seconds, [&] { ended += "late "; });
  other.countDown("{0}", 1, Node::Timer::seconds, [&] { ended += "stopped "; });
  other.stopCountDown();
  gone.countDown("{0}", 1, Node::Timer::seconds, [&] { ended += "gone "; });
  gone.destroy();
  pass(3);
  expect(ended == "late ", "a node counts down once, until it is stopped or gone: " + ended);

  std::string shown, all;
  for (int second = 20; second >= 0; --second) all += str(second, ' ');
  clock.countDown("{0} ", 20, Node::Timer::seconds);
  // Runs 22 seconds, two more than the countdown needs. The text is read before each frame, so the
  // first number counts too, and it is added only when it differs from the one added last: ten
  // frames that show "19 " add it once. A skipped second would be missing from the result.
  for (int tenth = 0; tenth < 220; ++tenth, frame(0.1))
    if (const auto& text = widget(clock).text; !shown.ends_with(text)) shown += text;
  expect(shown == all, "each second shows: " + shown);
}

void checkInlineTexts() {
  const Node line = make("Line");
  // "<3" and the unclosed "<b" are no tags and stay. The picture vanishes, the words inside a link
  // stay, and the tag with cfgid=7 gives way to the name from GetItemName(), "item 7".
  for (const auto& [text, shown] :
       {std::pair("<3 you", "<3 you"),
        {"2 < 3 > 1: <Image path=a>5 <b", "2 < 3 > 1: 5 <b"},
        {"<item=12>Sword</item> for <Item size=30 style=1 cfgid=7>20", "Sword for item 7 20"}}) {
    line.setInLineText(text);
    expect(line.text() == shown, "a text without pictures reads: " + line.text());
  }
}

void checkChildren() {
  const Node row = make("Row");
  row.child("Star/Light");
  expect(row.hasChild("Star/Light"), "a node knows what stands below it");
  // Asked twice, because a node made by the first question would be found only by the second.
  for (int time = 0; time < 2; ++time)
    expect(!row.hasChild("Star/Glow"), "who asks for a node doesn't make it");
}

void checkCells() {
  const Node place = make("Icon");
  ScriptCallHost::GetItem(place);
  // An ordinary child beside the cell from GetItem(); it has to outlast the release.
  place.child("Frame");
  ScriptCallHost::ReleaseAllItemChild(place);
  expect(place.children().size() == 1 && place.children()[0].name() == "Frame", "only cells are given back");
}

void checkScreensThatLoad() {
  using namespace ScriptCallHost;
  for (auto name : {"Stays", "Closes", "Hides"}) TryAsyncOpenUIScene(name, "", 1);
  // No frame has run since the screens were asked for, so this one and the next are taken back
  // while they still load.
  TryCloseUIScene("Closes");
  TryHideUIScene("Hides");
  pass(0.2);
  expect(UIIsOpenByName("Stays"), "a screen opens once it has loaded");
  for (auto name : {"Closes", "Hides"})
    expect(!FindUISceneByName(name), "a screen that is taken back while it loads doesn't open");
}

void checkClock() {
  // With UtcOffset() at three hours, 13:00 here is 10:00 UTC. The check holds only while
  // Clock::Now() lies within that very second.
  const auto start = ScriptCallHost::GetScriptTime("2026-03-02 13:00:00");
  expect(start == int64_t(Clock::Now()), str("times that are read are in the engine's time zone: ", start));
  timer::set_cur_ser_time(Clock::Now() + 86400);  // a Tuesday
  expect(ScriptHostManager::DayOfWeek() == 2, "if the device's clock is wrong, the server's weekday counts");
  // Brings the server's time back in line with the device for the checks that follow.
  timer::set_cur_ser_time(Clock::Now());
}

// Once a fight has ended, the layer waits for its result, and doubts the connection if none comes.
void checkEndsOfFights() {
  GameSceneManager::CopyMapIsWin(true, 0);
  // Changes the map while the wait for the result is still running, which has to end that wait.
  AnyModuleState::renewMap();
  pass(10);
  expect(!connectionsLost, "whoever is on another map by then waits for no result");
  GameSceneManager::CopyMapIsWin(true, 0);
  pass(10);
  // Exactly one: the second fight is reported, and the first isn't reported belatedly.
  expect(connectionsLost == 1, "a fight is played to its end");
}

void checkTheWayOut() {
  // Sets the mark that leaving the game has to clear; without it the last check below would prove
  // nothing.
  HostTaskManager::DealTask(5);
  expect(HostTaskManager::GetTaskAutoMark(5), "the player works on their task");
  GameSceneManager::ExitGame(7);
  pass(0.2);
  expect(floating == "code:7", "a reason without a text is told by its number: " + floating);
  expect(ScriptCallHost::UIIsOpenByName("LoginPanel"), "who is sent out of the game can log in");
  expect(!HostTaskManager::GetTaskAutoMark(5), "nobody works on the task of the player before");
}

}  // namespace

int main() {
  // Has to come before init_script(), whose own questions to the engine are allowed.
  isThere = true;
  init_script();
  expect(!isAskedAhead, "nobody asks the engine ahead of its main()");
  checkClock();
  checkCountdowns();
  checkInlineTexts();
  checkChildren();
  checkCells();
  checkScreensThatLoad();
  checkEndsOfFights();
  checkTheWayOut();
  // Lets go of the screens while the static objects still exist, rather than during their
  // destruction after main().
  screens.clear();
  // The exit status is 0 if each check held.
  return failures;
}
