#pragma once
#include "host/Node.h"

namespace layer::ScriptCallHost {

// Places in the view are counted from its middle, in halves of its height: y is 1 at the upper edge.
Vector3 placeInView(Node node);

// Puts a node beside another one, of any screen, so that they touch at `point` of the anchor: 0 is its left
// or lower edge, 1 the right or upper one.
void putBeside(Node node, Node anchor, Vector3 point);

}  // namespace layer::ScriptCallHost
