#pragma once
#include "core/HandlerList.h"
#include "host/Node.h"

namespace layer {

// Containers with one child for each item, all copies of a template.

// The child at that position, made when there is none yet. It may still show what it was filled with before.
Node childAt(Node parent, Node pattern, int64_t position);
void trimChildren(Node parent, int64_t count);  // only the first ones stay
void hideChildren(Node parent);

// Hands out one child after the other, as many as there are items. What a server lists beyond any that a
// player reads isn't copied for.
class Copies {
 public:
  Copies(Node parent, Node pattern);
  bool isFull() const;
  Node next();
  void end();  // nobody needs the others
  int64_t count() const { return count_; }

 private:
  Node parent_, pattern_;
  std::vector<Node> there_;
  int64_t count_ = 0;
};

// Fills them all: fill(Node child, item) or fill(Node child, item, index). One that fails costs only itself.
template <class Items, class Fill>
void copyForEach(Node parent, Node pattern, const Items& items, const Fill& fill) {
  Copies copies(parent, pattern);
  for (const auto& item : items) {
    if (copies.isFull()) break;
    const int64_t index = copies.count();
    Node child = copies.next();
    try {
      if constexpr (requires { fill(child, item, index); }) fill(child, item, index);
      else fill(child, item);
    } catch (...) {
      logHandlerFailure();
    }
  }
  copies.end();
}

}  // namespace layer
