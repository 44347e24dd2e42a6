#pragma once
#include <cstdint>

#include "host/Node.h"

// Stars in a row, named by their numbers. Those that are there change.
namespace layer::CommonUI {

void drawStarRow(int64_t level, Node parent, int64_t count);  // lit up to the level
void lightStarRow(Node parent, int64_t count, bool lit);
void drawStarArc(int64_t level, Node parent, int64_t count);  // up to three stand in an arc

}  // namespace layer::CommonUI
