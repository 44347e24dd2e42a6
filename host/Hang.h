#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer {

// The player's figure fights by itself in a main city while the server counts what that gives.
namespace ScriptCallHost {

void SetAutoHostState(bool on);

}  // namespace ScriptCallHost

namespace GameSceneManager {

void LoadAiHostScene(Node image, int64_t width, int64_t height);  // a live picture of it
void UnLoadAiHostScene();

}  // namespace GameSceneManager
}  // namespace layer
