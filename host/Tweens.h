#pragma once
#include "host/Node.h"

namespace layer::ScriptCallHost {

// Changes of a widget over so many seconds.
void ScaleTo(Node node, double from, double to, double seconds);
void Slide(Node node, Vector3 from, Vector3 to, double seconds);
// Through the whole view, whatever stands between: to another widget, or to a place of the view.
void FlyTo(Node node, Node target, double seconds);
void FlyTo(Node node, Vector3 place, double seconds);
// To and fro between two places, until it is stopped.
void Float(Node node, Vector3 from, Vector3 to);
void StopFloating(Node node);
void Pulse(Node node, bool pulses);     // larger and smaller, until it rests
void Turn(Node node, Vector3 degrees);  // by so much more, at once
// A bar that is full at each whole number and begins anew; it tells each value that it shows.
void RunBar(Node bar, double from, double to, double seconds, Callback<double> shows);
void RunNumber(Node text, int64_t from, int64_t to);  // the text counts from one to the other

}  // namespace layer::ScriptCallHost
