#include "config/Chains.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/CameraManager.h"
#include "host/VFXManager.h"

namespace layer {

// The host calls these while the player's figure walks to a target by itself.
namespace WalkEffect {
namespace {

struct State {
  Node pathFinding;
};
ModuleState<State> state;

void onLoad() { VFXManager::SetScriptCallback("manager/UIVFXPlayer"); }

void placeWalkEffect() {  // anew when the screen's size has changed
  if (state->pathFinding) state->pathFinding.setPosition(CameraManager::PlaceOnScreen(0.5, 0.21));
}

void showWalkEffect() {
  if (state->pathFinding) return;
  Node effect = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_zidongxunlu");
  if (!effect) return;
  state->pathFinding = effect;
  placeWalkEffect();
  VFXManager::SetDepth(effect, Chains::mainMenuScreens - 8);
}
void endWalkEffect() { std::exchange(state->pathFinding, {}).destroy(); }
void clear() { endWalkEffect(); }

}  // namespace
}  // namespace WalkEffect

namespace UIVFXPlayer = WalkEffect;  // its name outside the layer
MODULE(
    "manager/UIVFXPlayer", UIVFXPlayer, onLoad, knownAs("setVFXPositon", placeWalkEffect),
    knownAs("playPathFindingVFX", showWalkEffect), knownAs("stopPathFindingVFX", endWalkEffect), clear)

}  // namespace layer
