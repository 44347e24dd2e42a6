#pragma once
#include "host/Node.h"

namespace layer {

// When the player drags across the area, the model turns, and with it the platform on which it stands. It
// lasts until the area is given another model.
void turnByDragging(Node area, Node model, Node platform);
void turnByDragging(Node area, Node model);  // a model without a platform

}  // namespace layer
