/*
 * Chains visit states together as they are constructed, and collects a restorer from each that
 * names a given screen. Nothing unlinks a state, so it must outlive later calls.
 */
#include "screens/VisitState.h"

#include <algorithm>
#include <utility>

namespace layer {

static AnyVisitState* newest = nullptr;

AnyVisitState::AnyVisitState(std::initializer_list<std::string_view> screens)
    : screens_(screens), next_(std::exchange(newest, this)) {}

std::vector<Callback<>> AnyVisitState::restorersOf(std::string_view screen) {
  std::vector<Callback<>> all;
  for (auto state = newest; state; state = state->next_)
    if (std::ranges::count(state->screens_, screen)) all.push_back(state->restorer());
  return all;
}

}  // namespace layer
