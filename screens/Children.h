#pragma once
#include "core/HandlerList.h"
#include "host/Node.h"

// Containers with one child for each item, all copies of a template.

// The child at that position, made when there is none yet. It may still show what it was filled with before.
Node Instantiate(Node parent, Node pattern, int64_t position);
void ClearChild(Node parent, int64_t count);  // only the first ones stay
void HideAllLv1Child(Node parent);

// Fills them all: fill(Node child, item) or fill(Node child, item, index). One that fails costs only itself.
// What a server lists beyond any that a player reads isn't copied for.
template <class Items, class Fill>
void copyForEach(Node parent, Node pattern, const Items& items, const Fill& fill) {
  constexpr int64_t most = 1000;
  std::vector<Node> there = parent.children();
  std::erase(there, pattern);
  int64_t count = 0;
  for (const auto& item : items) {
    if (count == most) break;
    const bool isNew = count >= std::ssize(there);
    Node child = isNew ? pattern.clone(parent, str(count)) : there[static_cast<size_t>(count)];
    child.setActive(true);
    guarded([&] {
      if constexpr (requires { fill(child, item, count); }) fill(child, item, count);
      else fill(child, item);
    });
    ++count;
  }
  ClearChild(parent, count);
}
