/*
 * Hands out item cells under a parent and takes them back, with a set of keys as the record of
 * what is still out. GetItem adds a key, ReleaseItem removes it, and the count is the size of that
 * set.
 */
#include "headless/ItemCells.h"

#include <unordered_set>

#include "core/ModuleState.h"
#include "headless/Widgets.h"
#include "host/CellMarks.h"
#include "host/ItemCells.h"

namespace layer {
namespace {

struct State {
  std::unordered_set<uint64_t> cells;  // those handed out and not given back, by their keys
};
ModuleState<State> state;

}  // namespace

int64_t headless::itemCellCount() { return std::ssize(state->cells); }

namespace ScriptCallHost {

Node GetItem(Node parent) {
  if (!parent) return {};
  Node cell = headless::make("UIItem", parent);
  state->cells.insert(cell.key());
  return cell;
}
void ReleaseItem(Node cell) {
  // Only a cell still in the set is destroyed; a second release, or a node from elsewhere, does
  // nothing.
  if (state->cells.erase(cell.key())) cell.destroy();
}
void ReleaseAllItemChild(Node parent) {
  headless::widget(parent).holdsItems = true;
  for (Node child : parent.children()) ReleaseItem(child);
}

void SetItemTL(Node cell, int64_t state, double x, double y) {
  // State -1 shows "Limited" and hides "Expired" if the cell has it, 1 does the reverse, and 0
  // hides whichever exist.
  for (auto [name, shows] : {std::pair("Limited", state < 0), {"Expired", state > 0}})
    if (shows || cell.hasChild(name)) {
      cell.child(name).setActive(shows);
      cell.child(name).setPosition({x, y, 0});
    }
}
void SetDoubleIcon(Node cell, int64_t multiple) { cell.child("Double").setText(str("x", multiple)); }
Node SetAssembleFlag(Node cell) {
  const Node mark = cell.child("Assembled");
  mark.setActive(true);
  return mark;
}
void Play(Node node, const Pictures& pictures) {
  node.setActive(true);
  node.setSprite(pictures.path);
}

}  // namespace ScriptCallHost
}  // namespace layer
