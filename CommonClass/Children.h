#pragma once
#include "core/HandlerList.h"
#include "host/Node.h"

// Containers with one child for each item, all copies of a template.

// The child at that position, made when there is none yet. It may still show what it was filled with before.
Node Instantiate(Node parent, Node pattern, int64_t position);
void ClearChild(Node parent, int64_t count);  // only the first ones stay
void HideAllLv1Child(Node parent);

// Fills them all: fill(Node child, item) or fill(Node child, item, index). One that fails costs only itself.
template <class Items, class Fill>
void copyForEach(Node parent, Node pattern, const Items& items, const Fill& fill) {
  int64_t count = 0;
  for (const auto& item : items) {
    Node child = Instantiate(parent, pattern, count);
    child.setActive(true);
    guarded([&] {
      if constexpr (requires { fill(child, item, count); }) fill(child, item, count);
      else fill(child, item);
    });
    ++count;
  }
  ClearChild(parent, count);
}
