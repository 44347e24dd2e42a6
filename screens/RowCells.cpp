#include "screens/RowCells.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "core/ModuleState.h"
#include "core/guarded.h"
#include "host/ItemCells.h"

namespace layer {
namespace {

struct Cell {
  Node node;
  std::string looks;
};
// The cells of one node, in their order.
struct Place {
  // Those of the last drawing. What this drawing doesn't take over goes back to the pool at its end.
  std::deque<Cell> before;
  std::deque<Cell> now;

  void begin() {
    std::ranges::move(now, std::back_inserter(before));
    now.clear();
  }
  void end() {
    for (const Cell& cell : std::exchange(before, {}))
      guarded([&] {
        if (cell.node) ScriptCallHost::ReleaseItem(cell.node);
      });
  }
};
struct State {
  std::unordered_map<uint64_t, Place> places;
  std::shared_ptr<RowCells> drawn;
};
ModuleState<State> state;

void release(uint64_t place) {
  state->places.erase(place);
  if (const Node node(place); node) ScriptCallHost::ReleaseAllItemChild(node);
}

bool standsOn(Node node, const std::vector<Node>& nodes) {
  for (; node; node = node.parent())
    if (std::ranges::find(nodes, node) != nodes.end()) return true;
  return false;
}

}  // namespace

void RowCells::release() {
  for (const uint64_t place : std::exchange(places, {})) layer::release(place);
}

std::shared_ptr<RowCells> RowCells::drawn() { return state->drawn; }
RowCells::Drawing::Drawing(std::shared_ptr<RowCells> cells, Part part)
    : before_(std::exchange(state->drawn, std::move(cells))) {
  if (part == all)
    for (const uint64_t place : state->drawn->places) state->places[place].begin();
}
RowCells::Drawing::~Drawing() {
  const auto cells = std::exchange(state->drawn, std::move(before_));
  if (cells == state->drawn) return;  // this was a part of that row's drawing
  std::erase_if(cells->places, [](uint64_t key) {
    Place& place = state->places[key];
    place.end();
    return place.now.empty() && state->places.erase(key);
  });
}

// At the start of its place. From then on the engine may lay it out, so it is never put there again.
static Node newCell(Node place) {
  const Node cell = ScriptCallHost::GetItem(place);
  cell.setPosition({});
  return cell;
}
PlacedCell placeCell(Node node, std::string_view looks) {
  if (!state->drawn) {
    state->places.try_emplace(node.key());
    releaseWithPage(node);
    return {newCell(node), true};
  }
  state->drawn->places.insert(node.key());
  Place& place = state->places[node.key()];
  while (!place.before.empty()) {
    const Cell cell = std::move(place.before.front());
    place.before.pop_front();
    if (!cell.node) continue;
    if (cell.looks == looks) return {place.now.emplace_back(cell).node, false};
    ScriptCallHost::ReleaseItem(cell.node);
  }
  return {place.now.emplace_back(newCell(node), std::string(looks)).node, true};
}

void clearCells(Node place) {
  if (state->drawn && state->drawn->places.contains(place.key())) state->places[place.key()].begin();
  else release(place.key());
}
void clearCellsOn(const std::vector<Node>& nodes) {
  if (nodes.empty()) return;
  std::vector<uint64_t> gone;
  for (const auto& [place, cells] : state->places)
    if (standsOn(Node(place), nodes)) gone.push_back(place);
  for (const uint64_t place : gone) release(place);
}

}  // namespace layer
