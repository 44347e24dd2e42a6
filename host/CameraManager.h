#pragma once
#include "host/Node.h"

// The host's cameras.
namespace layer::CameraManager {

void EnableMainCamera(bool on);  // the camera of the scene; screens have their own

// A place in front of the screens' camera, for a node without a parent, that the player sees at that part of
// the screen: x from the left, y from below, each from 0 to 1.
Vector3 PlaceOnScreen(double x, double y);

}  // namespace layer::CameraManager
