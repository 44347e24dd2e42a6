#pragma once
#include "host/Node.h"

namespace layer::ScriptCallHost {

// Animations of widgets.
void ScaleTo(Node node, double from, double to, double seconds);
void Slide(Node node, Vector3 from, Vector3 to, double seconds);
// Flies across the view, over everything else: to another widget, or to a place in the view (Placing.h). In a
// row of nodes its place stays empty, and the others don't move up.
void FlyTo(Node node, Node target, double seconds);
void FlyTo(Node node, Vector3 place, double seconds);
// Moves to and fro between two places, until StopFloating().
void Float(Node node, Vector3 from, Vector3 to);
void StopFloating(Node node);
// It grows and shrinks until `pulses` is false. To be told the same again changes nothing.
void Pulse(Node node, bool pulses);
void Turn(Node node, Vector3 degrees);  // turns it further by that much, at once
// While a bar or a number runs, its screen is drawn anew, and sets it to the value at the end. It goes on all
// the same.
//
// Runs a bar from one value to another. It is full at each whole number, and begins anew there. `shows` hears
// each value on the way.
void RunBar(Node bar, double from, double to, double seconds, Callback<double> shows);
void RunNumber(Node text, int64_t from, int64_t to);  // the text counts from one number to the other

}  // namespace layer::ScriptCallHost
