#pragma once
#include "host/Node.h"

// For a list of rows that the player may move: hears whether its end shows, each time they did.
void onScroll(Node list, Callback<bool> listener);
