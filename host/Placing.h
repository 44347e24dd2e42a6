#pragma once
#include "host/Node.h"

namespace layer::ScriptCallHost {

Vector3 placeInView(Node node);  // from the middle of the view

// Puts a node outside another one, of any screen, so that they touch at that point of the other: 0 is its
// left or lower edge, 1 its right or upper one.
void putBeside(Node node, Node anchor, Vector3 point);

}  // namespace layer::ScriptCallHost
