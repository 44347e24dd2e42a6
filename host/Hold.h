#pragma once
#include "host/Callback.h"
#include "host/Node.h"

// Hears true when the player puts a finger on the node, false when they lift it.
void onHold(Node node, Callback<bool> handler);
