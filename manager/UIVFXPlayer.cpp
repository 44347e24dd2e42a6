/*
 * Keeps at most one path-finding effect on the screen. Loading the module gives its name to
 * VFXManager; playing stores the effect's node in the state, and stopping or clearing takes it out
 * and destroys it.
 */
#include "Config/UISceneChainDef.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/CameraManager.h"
#include "host/VFXManager.h"

// The host calls these while the player's figure walks to a target by itself.
namespace UIVFXPlayer {
namespace {

struct State {
  Node pathFinding;
};
ModuleState<State> state;

void OnLoad() { VFXManager::SetScriptCallback("manager/UIVFXPlayer"); }

void playPathFindingVFX() {
  // Without this check a second call would overwrite the stored node, and the first effect could
  // no longer be stopped.
  if (state->pathFinding) return;
  Node effect = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_zidongxunlu");
  if (!effect) return;
  effect.setPosition(CameraManager::PlaceOnScreen(0.5, 0.21));
  VFXManager::SetDepth(effect, UISceneChainDef::MainInterfaceChain - 8);
  state->pathFinding = effect;
}
void stopPathFindingVFX() { std::exchange(state->pathFinding, {}).destroy(); }
void clear() { stopPathFindingVFX(); }

}  // namespace
}  // namespace UIVFXPlayer

MODULE("manager/UIVFXPlayer", UIVFXPlayer, OnLoad, playPathFindingVFX, stopPathFindingVFX, clear)
