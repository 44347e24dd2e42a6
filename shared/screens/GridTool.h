#pragma once
#include "host/Node.h"

namespace GridTool {

void UpdateGrid(Node grid, int64_t columns = 1);  // as high as its rows need, never lower than it is

}  // namespace GridTool
