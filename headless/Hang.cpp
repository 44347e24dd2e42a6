/*
 * Adds the layer's requests to scene().asked as text, oldest first; of LoadAiHostScene() it keeps
 * the width and height but not the node.
 */
#include "host/Hang.h"

#include "core/str.h"
#include "headless/GameStates.h"

namespace {

void ask(std::string what) { headless::scene().asked.push_back(std::move(what)); }

}  // namespace

void ScriptCallHost::SetAutoHostState(bool on) { ask(str("SetAutoHostState ", on)); }
void GameSceneManager::LoadAiHostScene(Node, int64_t width, int64_t height) {
  ask(str("LoadAiHostScene ", width, " ", height));
}
void GameSceneManager::UnLoadAiHostScene() { ask("UnLoadAiHostScene"); }
