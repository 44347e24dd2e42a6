/*
 * Remembers by node key what a button last meant and when that changed, so that a press can wait
 * until the player can have read it. Drawing reports the meaning through means(), and rests()
 * compares the time of the change with the clock in reading. Buttons marked by leavesMore() also
 * rest after an uncovering.
 */
#include "screens/Rests.h"

#include <unordered_map>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "screens/reading.h"

namespace {

struct Meaning {
  std::string what;
  std::optional<double> since = {};  // it has changed
  bool leavesMore = false;
};
struct State {
  std::unordered_map<uint64_t, Meaning> buttons;  // by their nodes
  size_t most = 500;                              // until those that have gone are looked for
};
ModuleState<State> state;

void forgetGone() {
  std::erase_if(state->buttons, [](const auto& one) { return !Node(one.first); });
  // With 400 left, the next sweep comes at 800; with 100 left, at 500.
  state->most = std::max<size_t>(500, 2 * state->buttons.size());
}
struct Stay {
  ~Stay() { forgetGone(); }
};
AccountState<Stay> stay;  // whoever leaves takes their screens along

}  // namespace

void means(Node button, std::string what) {
  if (!button) return;
  if (state->buttons.size() >= state->most) forgetGone();
  const auto [known, isNew] = state->buttons.try_emplace(button.key(), Meaning{what});
  // A first meaning sets no time, and the same text drawn again doesn't prolong the rest.
  if (isNew || known->second.what == what) return;
  known->second.what = std::move(what);
  known->second.since = reading::now();
}
void leavesMore(Node button) {
  if (button) state->buttons[button.key()].leavesMore = true;
}
bool rests(Node button) {
  const auto meaning = lookUp(state->buttons, button.key());
  return meaning && ((meaning->since && !reading::hasBeenSince(*meaning->since)) ||
                     (meaning->leavesMore && !reading::hasBeenUncovered()));
}
Node leadsOutOf(Node screen) {
  for (const auto& [key, meaning] : state->buttons) {
    // Climbs through the parents; ending at null means the button isn't on this screen.
    Node node = meaning.leavesMore ? Node(key) : Node();
    while (node && node != screen) node = node.parent();
    if (node) return Node(key);
  }
  return {};
}
void onPressOnceRead(Node button, std::string what, Callback<> press) {
  means(button, std::move(what));
  button.onPress([button, press] {
    if (!rests(button)) press();
  });
}
