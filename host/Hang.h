#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer {

// Idling: the player's figure fights by itself in the main city, while the server counts what that gives. It
// goes on until the host calls AutohostManager.BreakStateAutoHost.
namespace ScriptCallHost {

void SetAutoHostState(bool on);

}  // namespace ScriptCallHost

namespace GameSceneManager {

void LoadAiHostScene(Node image, int64_t width, int64_t height);  // shows that fight on an image
void UnLoadAiHostScene();

}  // namespace GameSceneManager
}  // namespace layer
