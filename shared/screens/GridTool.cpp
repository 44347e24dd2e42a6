/*
 * Raises a grid's height to fit its children in the given number of columns: 7 children in 3
 * columns need (7 + 2) / 3 = 3 rows.
 */
#include "shared/screens/GridTool.h"

void GridTool::UpdateGrid(Node grid, int64_t columns) {
  auto cells = grid.grid();
  if (!cells || columns < 1) return;
  grid.setGridColumns(columns);
  int64_t rows = (std::ssize(grid.children()) + columns - 1) / columns;
  Size size = grid.size();
  size.height = std::max(size.height, (cells->cell.height + cells->spacing.height) * double(rows));
  grid.setSize(size);
}
