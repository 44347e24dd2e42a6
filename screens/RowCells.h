#pragma once
#include "host/Node.h"

// Whoever puts an item cell into a node says so: it goes back to its pool when the screen hides. One that a row of a
// screen's table has drawn does so as well when the row is drawn again.
void holdsCells(Node parent);
