#pragma once
#include <cstdint>

#include "host/Node.h"

// Rows of stars. Stars that are there already are used again.
namespace layer::CommonUI {

void drawStarRow(int64_t level, Node parent, int64_t count);  // `level` of them are lit
void lightStarRow(Node parent, int64_t count, bool lit);
void drawStarArc(int64_t level, Node parent, int64_t count);  // the same in an arc; it has room for three

}  // namespace layer::CommonUI
