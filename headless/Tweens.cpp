/*
 * Moves nodes straight to the place, scale or text that an animation would reach, and ignores its
 * duration. Functions with nothing to show still look the node up, so a destroyed node throws
 * there as elsewhere.
 */
#include "host/Tweens.h"

#include <cmath>

#include "headless/Widgets.h"
#include "host/Placing.h"

// Nobody watches here: animations are at their end at once.
namespace layer::ScriptCallHost {

void ScaleTo(Node node, double, double to, double) { node.setScale(to); }
void Slide(Node node, Vector3, Vector3 to, double) { node.setPosition(to); }
void FlyTo(Node node, Node target, double) { node.setPosition(target.position()); }
void FlyTo(Node node, Vector3 place, double) { node.setPosition(place); }
// Floating has no end, so the node rests where it would begin.
void Float(Node node, Vector3 from, Vector3) { node.setPosition(from); }
void StopFloating(Node node) { headless::widget(node); }
void Pulse(Node node, bool) { headless::widget(node); }
void Turn(Node node, Vector3 degrees) {
  auto [x, y, z] = headless::widget(node).rotation;
  node.setRotation({x + degrees.x, y + degrees.y, z + degrees.z});
}
void RunBar(Node bar, double from, double to, double, Callback<double> shows) {
  shows(from);
  // Only the fraction fills the bar: 2.25 leaves it at 0.25, and 3 at 0. The listener gets the
  // whole number, once for the start and once for the end.
  bar.setFill(to - std::floor(to));
  shows(to);
}
void RunNumber(Node text, int64_t, int64_t to) { text.setText(to); }

Vector3 placeInView(Node node) { return node.position(); }
void putBeside(Node node, Node anchor, Vector3) { node.setPosition(anchor.position()); }

}  // namespace layer::ScriptCallHost
