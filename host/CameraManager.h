#pragma once

// The host's cameras.
namespace CameraManager {

void EnableMainCamera(bool on);  // the one that films the scene

}  // namespace CameraManager
