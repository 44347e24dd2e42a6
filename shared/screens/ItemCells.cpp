/*
 * Fills a node with item cells, each of which opens its item's tips, and makes the cells that
 * state a cost.
 */
#include "shared/screens/ItemCells.h"

#include <ranges>

#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/tips/Tips.h"

namespace layer {

// The old cells go first, so showing a list again replaces it. Of 600 items the first 500 get a
// cell.
void showItemCells(Node parent, const List<ItemCellData>& items, const WayBack& way) {
  constexpr size_t most = 500;  // what a server lists beyond isn't read
  clearCells(parent);
  for (const auto& item : items | std::views::take(most))
    guarded([&] { Tips::reg(ItemDisplay::showItem(parent, item).frame, item, way); });
}

ItemCellData costCell(int64_t itemId, int64_t needs, int64_t held) {
  return {.m_itemId = itemId, .countText = Markup::costText(needs, held)};
}

}  // namespace layer
