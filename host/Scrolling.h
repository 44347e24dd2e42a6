#pragma once
#include "core/Function.h"
#include "host/Node.h"

namespace layer {

// A list here is any node that scrolls: its entries are rows (Node::setRows) or copies of a template.

// The listener hears each time the player has scrolled the list, and how far: 0 is the start, 1 the end.
void onScroll(Node list, Callback<double> listener);

// Like Node::setScrollArrows, but an arrow also has a red dot while the first entry out of view that way is
// red. `isRed` gets that entry's index, counted from 0.
void setScrollArrows(Node list, Node up, Node down, Function<bool(int64_t)> isRed);

// A row of cells always comes to rest at one of them. If the player has dragged it at least as far as `drag`,
// in units of the canvas, that is the next one, else the one before the drag. The listener of onScroll hears
// this, too.
void snapToCells(Node row, double drag);

// Swiping turns the page: once a finger has moved at least as far as `travel`, in the same units, across the
// list or its cells, the listener hears 1 for the next page or -1 for the one before.
void onSwipe(Node list, double travel, Callback<int64_t> listener);

}  // namespace layer
