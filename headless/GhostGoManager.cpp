#include "host/GhostGoManager.h"

#include "headless/GameStates.h"

namespace layer {

using headless::ask;

// The places lie in a row.
Vector3 GhostGoManager::GetTowerTransform(int64_t spot) { return {double(spot) * 10, 0, 5}; }
void GhostGoManager::ShowUpLevelVfx(int64_t spot, bool shows) {
  ask(str("ShowUpLevelVfx ", spot, " ", shows));
}
void GhostGoManager::ShowGuidVfx() { ask("ShowGuidVfx"); }
void GhostGoManager::RemoveGuidVfx() { ask("RemoveGuidVfx"); }

}  // namespace layer
