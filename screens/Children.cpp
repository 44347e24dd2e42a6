/*
 * Fills containers with copies of a template: it finds or clones single children, trims or hides
 * them, and lets Copies reuse what is there before it clones more.
 */
#include "screens/Children.h"

#include <ranges>

#include "screens/RowCells.h"

namespace layer {
namespace {
void destroyAll(const std::vector<Node>& children) {
  clearCellsOn(children);
  for (Node child : children | std::views::reverse) child.destroy();
}
}  // namespace

Node childAt(Node parent, Node pattern, int64_t position) {
  for (Node child : parent.children())
    if (child != pattern && position-- == 0) return child;
  // Adds a single copy however far the position lies beyond the end, named by the count without
  // the template: beside two copies it becomes "2".
  return pattern.clone(parent, str(parent.children().size() - (pattern.parent() == parent)));
}

Node childNamed(Node parent, Node pattern, std::string_view name) {
  return parent.hasChild(name) ? parent.child(name) : pattern.clone(parent, name);
}

// Hidden ones stay: the template may be one of them.
void trimChildren(Node parent, int64_t count) {
  auto children = parent.children();
  // Only visible children use up the count: with 1, of visible A, hidden B and visible C just C
  // goes.
  std::erase_if(children, [&](Node child) { return !child.isActiveSelf() || count-- > 0; });
  destroyAll(children);
}

void hideChildren(Node parent) {
  for (Node child : parent.children()) child.setActive(false);
}

Copies::Copies(Node parent, Node pattern) : parent_(parent), pattern_(pattern), there_(parent.children()) {
  // So the template is neither handed out by next() nor destroyed by end().
  std::erase(there_, pattern);
  if (pattern) pattern.setActive(false);
}

bool Copies::isFull() const { return count_ == 1000; }

Node Copies::next() {
  // A hidden one stays hidden until `fill` shows it.
  const auto place = static_cast<size_t>(count_++);
  return place < there_.size() ? there_[place] : pattern_.clone(parent_, str(place));
}

void Copies::end() {  // also hidden ones
  if (count_ < std::ssize(there_)) destroyAll({there_.begin() + count_, there_.end()});
}

}  // namespace layer
