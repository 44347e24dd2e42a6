/*
 * Destroys children of a node and raises grids to the height of their rows, and offers both to
 * other code as modules under the names given at the end.
 */
#include "shared/screens/NodeTools.h"

#include "core/Module.h"
#include "core/textAndNumbers.h"

namespace layer {
namespace NodeTools {

void removeChildren(Node parent) { removeChildrenExcept(parent, ""); }
void removeChildrenExcept(Node parent, std::string_view keptName) {
  for (Node child : parent.children())
    if (child.name() != keptName) child.destroy();
}

}  // namespace NodeTools

// Fewer than one column counts as one. Cells 80 high with a spacing of 10 need 360 for 4 rows; a
// grid that is 500 high already stays so.
void GridTool::stretchGrid(Node grid, int64_t columns) {
  const auto layout = grid.grid();
  if (!layout) return;
  const double rows = double(math::howMany(std::ssize(grid.children()), std::max<int64_t>(columns, 1)));
  const Size size = grid.size();
  grid.setSize({size.width, std::max(size.height, (layout->cell.height + layout->spacing.height) * rows)});
}

namespace CommonPrefabUI = NodeTools;  // its name outside the layer
// Callers that go by module use the quoted names, so these have to stay even if the functions are
// renamed.
MODULE(
    "manager/CommonPrefabUI", CommonPrefabUI, knownAs("removeUIItem", removeChildren),
    knownAs("removeDynamicChild", removeChildrenExcept))
MODULE("manager/GridTool", GridTool, knownAs("UpdateGrid", stretchGrid))

}  // namespace layer
