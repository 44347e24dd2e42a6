#pragma once
#include "host/Node.h"

namespace layer {

// Removes children of a node.
namespace NodeTools {

void removeChildren(Node parent);
void removeChildrenExcept(Node parent, std::string_view keptName);

}  // namespace NodeTools

namespace GridTool {

void stretchGrid(Node grid, int64_t columns = 1);  // makes it as high as its rows need, but never lower

}  // namespace GridTool
}  // namespace layer
