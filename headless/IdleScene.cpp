#include "host/Hang.h"

#include "core/str.h"
#include "headless/GameStates.h"

namespace layer {

using headless::noteRequest;

void ScriptCallHost::SetAutoHostState(bool on) { noteRequest(str("SetAutoHostState ", on)); }
void GameSceneManager::LoadAiHostScene(Node, int64_t width, int64_t height) {
  noteRequest(str("LoadAiHostScene ", width, " ", height));
}
void GameSceneManager::UnLoadAiHostScene() { noteRequest("UnLoadAiHostScene"); }

}  // namespace layer
