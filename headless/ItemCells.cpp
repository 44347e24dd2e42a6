#include "headless/ItemCells.h"
#include "core/ModuleState.h"
#include "headless/Widgets.h"
#include "host/ItemCells.h"

namespace {

struct State {
  std::vector<Node> cells;  // handed out and not given back yet
};
ModuleState<State> state;

}  // namespace

int64_t headless::itemCells() { return std::ssize(state->cells); }

namespace ScriptCallHost {

Node GetItem(Node parent) {
  Node cell = headless::make("UIItem", parent);
  state->cells.push_back(cell);
  return cell;
}
void ReleaseItem(Node cell) {
  if (std::erase(state->cells, cell)) cell.destroy();
}
void ReleaseAllItemChild(Node parent) {
  for (Node child : parent.children()) ReleaseItem(child);
}

}  // namespace ScriptCallHost
