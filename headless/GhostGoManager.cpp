#include "host/GhostGoManager.h"

#include "headless/GameStates.h"

namespace layer {

using headless::noteRequest;

// The places for towers lie in a row.
Vector3 GhostGoManager::GetTowerTransform(int64_t spot) { return {double(spot) * 10, 0, 5}; }
void GhostGoManager::ShowUpLevelVfx(int64_t spot, bool shows) {
  noteRequest(str("ShowUpLevelVfx ", spot, " ", shows));
}
void GhostGoManager::ShowGuidVfx() { noteRequest("ShowGuidVfx"); }
void GhostGoManager::RemoveGuidVfx() { noteRequest("RemoveGuidVfx"); }

}  // namespace layer
