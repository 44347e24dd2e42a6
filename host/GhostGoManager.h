#pragma once
#include <cstdint>

#include "host/Node.h"

// The places for towers on the map of the bone yard.
namespace layer::GhostGoManager {

Vector3 GetTowerTransform(int64_t spot);        // where it lies
void ShowUpLevelVfx(int64_t spot, bool shows);  // the mark that its tower can grow
void ShowGuidVfx();                             // points to the places, until it is removed
void RemoveGuidVfx();

}  // namespace layer::GhostGoManager
