/*
 * Destroys child nodes by name and stretches a grid's height to its number of rows. Both helpers
 * work straight on the nodes they are given and keep no state.
 */
#include "shared/screens/CommonPrefabUI.h"

#include "core/Module.h"
#include "core/helper.h"

namespace layer {
namespace CommonPrefabUI {

void removeUIItem(Node parent) { removeDynamicChild(parent, ""); }
void removeDynamicChild(Node parent, std::string_view keptName) {
  for (Node child : parent.children())
    if (child.name() != keptName) child.destroy();
}

}  // namespace CommonPrefabUI

void GridTool::stretchGrid(Node grid, int64_t columns) {
  const auto layout = grid.grid();
  if (!layout) return;
  // A column count below 1 is taken as 1.
  const double rows = double(math::howMany(std::ssize(grid.children()), std::max<int64_t>(columns, 1)));
  const Size size = grid.size();
  // Spacing counts once per row, the last included: cells 100 high with spacing 10 in 3 rows need
  // 330.
  grid.setSize({size.width, std::max(size.height, (layout->cell.height + layout->spacing.height) * rows)});
}

MODULE("manager/CommonPrefabUI", CommonPrefabUI, removeUIItem, removeDynamicChild)
MODULE("manager/GridTool", GridTool, knownAs("UpdateGrid", stretchGrid))

}  // namespace layer
