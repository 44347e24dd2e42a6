#include "host/Hang.h"

#include "core/str.h"
#include "headless/GameStates.h"

namespace layer {

using headless::ask;

void ScriptCallHost::SetAutoHostState(bool on) { ask(str("SetAutoHostState ", on)); }
void GameSceneManager::LoadAiHostScene(Node, int64_t width, int64_t height) {
  ask(str("LoadAiHostScene ", width, " ", height));
}
void GameSceneManager::UnLoadAiHostScene() { ask("UnLoadAiHostScene"); }

}  // namespace layer
