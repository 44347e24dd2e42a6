#pragma once
#include "host/Node.h"

namespace ScriptCallHost {

// Changes of a widget over so many seconds.
void ScaleTo(Node node, double from, double to, double seconds);
// Through the whole view, whatever stands between: to another widget, or to a place of the view.
void FlyTo(Node node, Node target, double seconds);
void FlyTo(Node node, Vector3 place, double seconds);

}  // namespace ScriptCallHost
