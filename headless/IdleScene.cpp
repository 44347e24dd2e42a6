/*
 * Remembers whether the figure fights by itself, and tells the layer's AutohostManager when
 * leaving the place ends that. The scene requests are only noted.
 */
#include "host/Hang.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"

namespace layer {

using headless::noteRequest;

static AccountState<bool> idles;  // the player's figure fights by itself where it stands
static AccountState<bool> hasLeft;

void ScriptCallHost::SetAutoHostState(bool on) {
  *idles = on;
  noteRequest(str("SetAutoHostState ", on));
}
void headless::leavePlace() {
  *hasLeft = true;
  // The flag is cleared before the call, so a second leavePlace() doesn't report the same end
  // again.
  if (std::exchange(*idles, false)) callFeature("AutohostManager.BreakStateAutoHost");
}
// Answers true once for a departure, since asking resets the flag.
bool headless::hasLeftPlace() { return std::exchange(*hasLeft, false); }
void GameSceneManager::LoadAiHostScene(Node, int64_t width, int64_t height) {
  noteRequest(str("LoadAiHostScene ", width, " ", height));
}
void GameSceneManager::UnLoadAiHostScene() { noteRequest("UnLoadAiHostScene"); }

}  // namespace layer
