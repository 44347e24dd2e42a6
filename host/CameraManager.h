#pragma once
#include "host/Node.h"

// The host's cameras.
namespace layer::CameraManager {

void EnableMainCamera(bool on);  // the one that films the scene

// The place in front of the screens' own camera that shows at that part of the screen: 0 to 1 from the left
// and from below.
Vector3 PlaceOnScreen(double x, double y);

}  // namespace layer::CameraManager
