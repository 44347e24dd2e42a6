#include "screens/VisitState.h"

#include <algorithm>
#include <utility>

namespace layer {

static AnyVisitState* newest = nullptr;

AnyVisitState::AnyVisitState(std::initializer_list<std::string_view> screens)
    : screens_(screens), next_(std::exchange(newest, this)) {}

std::vector<Callback<>> AnyVisitState::of(std::string_view screen) {
  std::vector<Callback<>> all;
  for (auto one = newest; one; one = one->next_)
    if (std::ranges::count(one->screens_, screen)) all.push_back(one->asItIs());
  return all;
}

}  // namespace layer
