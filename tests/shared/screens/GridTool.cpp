/*
 * Checks that a grid gets its height from its layout, and how many children are left after a
 * removal.
 */
#include "shared/screens/GridTool.h"
#include "core/str.h"
#include "headless/Widgets.h"
#include "host/Screens.h"
#include "shared/screens/CommonPrefabUI.h"
#include "tests/Game.h"

namespace {

using Grids = Game;

TEST_F(Grids, AGridIsAsHighAsItsRows) {
  Node grid = ScriptCallHost::TryOpenUIScene("Grid", 1);
  for (int i = 0; i < 7; ++i) grid.child(str(i));
  GridTool::UpdateGrid(grid, 3);
  EXPECT_EQ(grid.size().height, 0);
  headless::widget(grid).grid = {{50, 100}, {0, 10}};
  GridTool::UpdateGrid(grid, 3);
  // Three rows of 100, each with its gap of 10, make 330; the last gap counts too. Before a layout
  // was set, the height stayed 0.
  EXPECT_EQ(grid.size().height, 330);
  GridTool::UpdateGrid(grid, 7);
  EXPECT_EQ(grid.size().height, 330);
  CommonPrefabUI::removeDynamicChild(grid, "4");
  // One of the seven children is left, so the call takes away more than a single child.
  EXPECT_EQ(std::ssize(grid.children()), 1);
}

}  // namespace
