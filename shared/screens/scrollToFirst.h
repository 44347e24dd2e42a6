#pragma once
#include <algorithm>

#include "host/Node.h"

namespace layer {

// Scrolls a list to the first of its rows that is the right one. If none is, it stays where it is.
template <class Rows, class IsRight>
void scrollToFirst(Node list, const Rows& rows, IsRight isRight) {
  const auto first = std::ranges::find_if(rows, isRight);
  if (first != rows.end() && rows.size() > 1)
    list.scrollTo(double(first - rows.begin()) / double(rows.size() - 1));
}

}  // namespace layer
