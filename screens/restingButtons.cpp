#include "screens/restingButtons.h"

#include <unordered_map>

#include "core/ModuleState.h"
#include "core/Tap.h"
#include "core/lookUp.h"
#include "screens/reading.h"

namespace layer {
namespace {

struct Meaning {
  std::optional<std::string> effect = {};  // what a press does; empty: always the same
  std::optional<double> since = {};        // when that changed, in the seconds of screens/reading.h
  Node chosenAt = {};                      // the widget whose tap has changed it, as the player's choice
  bool restsAnyway = false, leavesMore = false, onlyCounts = false;
};
struct State {
  std::unordered_map<uint64_t, Meaning> buttons;  // by their nodes
  size_t most = 500;  // with more than these, buttons that are gone are looked for
};
ModuleState<State> state;

void forgetGone() {
  std::erase_if(state->buttons, [](const auto& entry) { return !Node(entry.first); });
  state->most = std::max<size_t>(500, 2 * state->buttons.size());
}
struct Stay {
  ~Stay() { forgetGone(); }
};
AccountState<Stay> stay;  // when the player logs out, their screens are gone

}  // namespace

void setMeaning(Node button, std::string what) {
  if (!button) return;
  if (state->buttons.size() >= state->most) forgetGone();
  Meaning& known = state->buttons[button.key()];
  if (known.effect == what) return;
  const auto before = std::exchange(known.effect, std::move(what));
  if (!before) return;
  known.since = reading::now();
  // A tap elsewhere is a choice, unless that is such a button, too: after its press, this one may just have
  // moved up under the finger.
  const auto acts = lookUp(state->buttons, Tap::node().key());
  known.chosenAt = known.restsAnyway || (acts && acts->effect) ? Node() : Tap::node();
}
void setRestsAnyway(Node button) {
  if (button) state->buttons[button.key()].restsAnyway = true;
}
void setLeavesMore(Node button) {
  if (button) state->buttons[button.key()].leavesMore = true;
}
void setOnlyCounts(Node button) {
  if (button) state->buttons[button.key()].onlyCounts = true;
}
bool onlyCounts(Node button) {
  const auto meaning = lookUp(state->buttons, button.key());
  return meaning && meaning->onlyCounts;
}
bool rests(Node button) {
  const auto meaning = lookUp(state->buttons, button.key());
  if (!meaning) return false;
  // Even after a choice it rests for a moment: if that has closed a list, the finger may still be where the
  // list was, and this button lay beneath it.
  constexpr double toGetThere = 0.1;
  const bool isChosen =
      meaning->chosenAt && meaning->chosenAt.isActive() && reading::hasBeenSince(*meaning->since, toGetThere);
  return (meaning->since && !isChosen && !reading::hasBeenSince(*meaning->since)) ||
         (meaning->leavesMore && !reading::hasBeenUncovered());
}
Node buttonOutOf(Node screen) {
  for (const auto& [key, meaning] : state->buttons) {
    Node node = meaning.leavesMore ? Node(key) : Node();
    while (node && node != screen) node = node.parent();
    if (node) return Node(key);
  }
  return {};
}
void onPressOnceRead(Node button, std::string means, Callback<> press) {
  setMeaning(button, std::move(means));
  button.onPress([button, press] {
    if (!rests(button)) press();
  });
}

}  // namespace layer
