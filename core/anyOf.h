#pragma once
#include <algorithm>
#include <functional>

#include "core/guarded.h"

namespace layer {

// Whether the question is true for any entry of the list. An entry for which it throws, as over a damaged
// row, counts as a no, and the others are still asked.
template <class List, class Question>
bool anyOf(const List& list, Question question) {
  return std::ranges::any_of(list, [&](const auto& each) {
    return guarded([&] { return static_cast<bool>(std::invoke(question, each)); });
  });
}

}  // namespace layer
