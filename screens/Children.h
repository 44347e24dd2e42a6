#pragma once
#include "core/HandlerList.h"
#include "host/Node.h"

namespace layer {

// For containers with one child for each item, all copies of a template, the `pattern`.

// The child at that position, counted from 0 without the template. If there is none, it is copied from the
// template; an earlier one may still show what it was filled with before.
Node childAt(Node parent, Node pattern, int64_t position);
// The child of that name. If there is none, it is copied from the template.
Node childNamed(Node parent, Node pattern, std::string_view name);
void trimChildren(Node parent, int64_t count);  // destroys all visible ones behind the first `count`
void hideChildren(Node parent);

// Hands out the container's children one by one, and copies the template for more. It ends at 1000, however
// long a list the server sends: nobody reads more.
class Copies {
 public:
  Copies(Node parent, Node pattern);
  bool isFull() const;
  Node next();
  void end();  // destroys the children that weren't handed out
  int64_t count() const { return count_; }

 private:
  Node parent_, pattern_;
  std::vector<Node> there_;
  int64_t count_ = 0;
};

// Fills a child for each item: fill(Node child, item) or fill(Node child, item, index). If one fails, that is
// logged, and the others are still filled.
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
