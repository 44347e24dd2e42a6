#pragma once
#include <utility>
#include <vector>

namespace layer::headless {

// Adds to a list that perhaps nobody reads or clears: once it has 20,000 entries, the older half goes.
template <class T>
void keepLatest(std::vector<T>& all, T latest) {
  constexpr ptrdiff_t most = 20'000;
  if (std::ssize(all) == most) all.erase(all.begin(), all.begin() + most / 2);
  all.push_back(std::move(latest));
}

}  // namespace layer::headless
