#pragma once
#include "host/Node.h"

namespace layer {

// For a button that the player can hold down: the listener hears true when the finger comes down, and false
// when it leaves.
void onHold(Node button, Callback<bool> listener);

}  // namespace layer
