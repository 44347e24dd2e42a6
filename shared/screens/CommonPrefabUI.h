#pragma once
#include "host/Node.h"

namespace layer {

// Small builders for any screen.
namespace CommonPrefabUI {

void removeUIItem(Node parent);  // every child
void removeDynamicChild(Node parent, std::string_view keptName);

}  // namespace CommonPrefabUI

namespace GridTool {

void stretchGrid(Node grid, int64_t columns = 1);  // as high as its rows need, and never lower than it is

}  // namespace GridTool
}  // namespace layer
