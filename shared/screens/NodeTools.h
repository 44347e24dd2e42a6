#pragma once
#include "host/Node.h"

namespace layer {

// Small builders for any screen.
namespace NodeTools {

void removeChildren(Node parent);  // every child
void removeChildrenExcept(Node parent, std::string_view keptName);

}  // namespace NodeTools

namespace GridTool {

void stretchGrid(Node grid, int64_t columns = 1);  // as high as its rows need, and never lower than it is

}  // namespace GridTool
}  // namespace layer
