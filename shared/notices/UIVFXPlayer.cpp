#include "config/UISceneChainDef.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/CameraManager.h"
#include "host/VFXManager.h"

namespace layer {

// The host calls these while the player's figure walks to a target by itself.
namespace UIVFXPlayer {
namespace {

struct State {
  Node pathFinding;
};
ModuleState<State> state;

void onLoad() { VFXManager::SetScriptCallback("manager/UIVFXPlayer"); }

void setVFXPositon() {  // anew when the screen's size has changed
  if (state->pathFinding) state->pathFinding.setPosition(CameraManager::PlaceOnScreen(0.5, 0.21));
}

void playPathFindingVFX() {
  if (state->pathFinding) return;
  Node effect = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_zidongxunlu");
  if (!effect) return;
  state->pathFinding = effect;
  setVFXPositon();
  VFXManager::SetDepth(effect, UISceneChainDef::MainInterfaceChain - 8);
}
void stopPathFindingVFX() { std::exchange(state->pathFinding, {}).destroy(); }
void clear() { stopPathFindingVFX(); }

}  // namespace
}  // namespace UIVFXPlayer

MODULE(
    "manager/UIVFXPlayer", UIVFXPlayer, onLoad, setVFXPositon, playPathFindingVFX, stopPathFindingVFX, clear)

}  // namespace layer
