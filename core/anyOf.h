#pragma once
#include <algorithm>
#include <functional>

#include "core/guarded.h"

namespace layer {

// Whether any of them answers yes. One that can't, such as over a damaged row, answers no, and the others are
// still asked.
template <class List, class Question>
bool anyOf(const List& list, Question question) {
  return std::ranges::any_of(list, [&](const auto& each) {
    return guarded([&] { return static_cast<bool>(std::invoke(question, each)); });
  });
}

}  // namespace layer
