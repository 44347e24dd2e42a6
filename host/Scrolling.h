#pragma once
#include "core/Function.h"
#include "host/Node.h"

// For a list of rows that the player may move: hears whether its end shows, each time they did.
void onScroll(Node list, Callback<bool> listener);

// As Node::setScrollArrows; an arrow also has a red dot while the first entry that way, counted from 0, is red.
void setScrollArrows(Node list, Node up, Node down, Function<bool(int64_t)> isRed);
