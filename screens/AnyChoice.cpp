/*
 * Carries the player's choices from a screen that was left to the one that opens in its place.
 * Each choice registers itself for its lifetime, and noteFirstChoices records what the screen
 * opened with. keepChoices stores that and the current choice under the screen's key, until
 * restore applies it or forget drops it.
 */
#include "screens/AnyChoice.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/ModuleState.h"
#include "core/guarded.h"

namespace layer {
namespace {

std::vector<AnyChoice*> allChoices;
struct Left {
  int64_t first;
  AnyChoice::ChosenEntry chosen;
};
// What was chosen on the screens that the player has left, by their keys.
MapState<std::map<uint64_t, std::vector<Left>>> choicesLeft;

}  // namespace

AnyChoice::AnyChoice() { allChoices.push_back(this); }
AnyChoice::~AnyChoice() { std::erase(allChoices, this); }

std::vector<AnyChoice*> AnyChoice::of(UIScene screen) {
  std::vector<AnyChoice*> choices;
  std::ranges::copy_if(allChoices, std::back_inserter(choices), [=](const AnyChoice* choice) {
    Node node = choice->place();
    while (node && node != screen) node = node.parent();
    return bool(node);
  });
  return choices;
}

void AnyChoice::noteFirstChoices(UIScene screen, const Function<void()>& show) {
  std::map<const AnyChoice*, int64_t> before;
  for (const AnyChoice* choice : of(screen)) before[choice] = choice->chosenNow().number;
  show();
  // What show() hasn't changed is the player's own choice, from before the screen hid.
  for (AnyChoice* choice : of(screen))
    if (const int64_t now = choice->chosenNow().number; !choice->first_ || before[choice] != now)
      choice->first_ = now;
}
void AnyChoice::keepChoices(UIScene screen) {
  std::vector<Left> choices;
  for (const AnyChoice* choice : of(screen)) choices.push_back({choice->first_, choice->chosenNow()});
  if (!choices.empty()) (*choicesLeft)[screen.key()] = std::move(choices);
}
void AnyChoice::forget(UIScene screen) { choicesLeft->erase(screen.key()); }
void AnyChoice::restore(UIScene screen, uint64_t left) {
  // Extracting removes the entry, so it is restored once at most.
  const auto kept = choicesLeft->extract(left);
  if (!kept) return;
  const auto choices = of(screen);
  const auto& before = kept.mapped();
  // Choices are paired by position, so both screens have to construct them in the same order.
  for (size_t i = 0; i < std::min(choices.size(), before.size()); ++i) {
    const auto& [first, chosen] = before[i];
    // Opened on 1 and left on 3, it goes back to 3 if it opens on 1 again, but stays on 2 if it
    // now opens there.
    if (chosen.number && (!first || first == choices[i]->first_))
      guarded([&] { choices[i]->chooseAgain(chosen); });
  }
}

}  // namespace layer
