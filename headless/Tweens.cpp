#include "host/Tweens.h"

// Nobody watches here: what moves is there at once.
namespace ScriptCallHost {

void ScaleTo(Node node, double, double to, double) { node.setScale(to); }
void FlyTo(Node node, Node target, double) { node.setPosition(target.position()); }
void FlyTo(Node node, Vector3 place, double) { node.setPosition(place); }

}  // namespace ScriptCallHost
