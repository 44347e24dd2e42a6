#pragma once
#include <cstdint>

#include "host/Node.h"

// The places on the map of the bone yard where the player can build towers, by the server's numbers for them.
namespace layer::GhostGoManager {

Vector3 GetTowerTransform(int64_t spot);        // where the place is in the scene
void ShowUpLevelVfx(int64_t spot, bool shows);  // marks a place whose tower can be raised
void ShowGuidVfx();                             // points to all places, until RemoveGuidVfx()
void RemoveGuidVfx();

}  // namespace layer::GhostGoManager
