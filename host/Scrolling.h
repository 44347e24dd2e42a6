#pragma once
#include "core/Function.h"
#include "host/Node.h"

namespace layer {

// For a list of rows that the player may move: hears how far, each time they did. 0 is the start, 1 the end.
void onScroll(Node list, Callback<double> listener);

// As Node::setScrollArrows; an arrow also has a red dot while the first entry that way, counted from 0, is red.
void setScrollArrows(Node list, Node up, Node down, Function<bool(int64_t)> isRed);

// A row of cells comes to rest at one of them: at the next once a drag has led that far, however far it went, else
// where it was.
void snapToCells(Node row, double drag);

// A finger that has gone that far across the list, or its cells, turns the page: hears 1 for the next one and -1 for
// the one before.
void onSwipe(Node list, double travel, Callback<int64_t> listener);

}  // namespace layer
