#pragma once
#include "host/Node.h"

namespace layer {

// Dragging across the area turns the model, and the platform on which it stands, until the area gets another one.
void turnByDragging(Node area, Node model, Node platform);
void turnByDragging(Node area, Node model);  // without one

}  // namespace layer
