#pragma once
#include "screens/Page.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// Fills a node with cells of these items. A tap on one opens its tips; `way` closes and reopens the caller's
// screen around a jump from there.
void showItemCells(Node parent, const List<ItemCellData>& items, const WayBack& way = {});

// The same for an entry of controls().
template <class F>
Trait itemCells(F items, Function<WayBack()> way = {}) {
  return {.draw = [=](Node node) { showItemCells(node, items(), way ? way() : WayBack()); }};
}

// What something costs, as cells that say "held/needed". Each cost has an item, a count and held().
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
