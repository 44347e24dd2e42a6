#pragma once
#include "screens/Page.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// Fills a node with the cells of these items; a tap on one tells what it is, and the way is run around a jump
// from there.
void showItemCells(Node parent, const List<ItemCellData>& items, const WayBack& way = {});

// The same as a trait.
template <class F>
Trait itemCells(F items, Function<WayBack()> way = {}) {
  return {.draw = [=](Node node) { showItemCells(node, items(), way ? way() : WayBack()); }};
}

// What something costs, as cells that say "held/needed". A cost tells its item, its count and held().
ItemCellData costCell(int64_t itemId, int64_t needs, int64_t held);
template <class F>
Trait costs(F list, Function<WayBack()> way = {}) {
  return itemCells(
      [list] {
        List<ItemCellData> cells;
        for (const auto& cost : list()) cells.push_back(costCell(cost.item, cost.count, cost.held()));
        return cells;
      },
      std::move(way));
}

}  // namespace layer
