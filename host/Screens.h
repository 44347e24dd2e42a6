#pragma once
#include <string_view>

#include "host/UIScene.h"

namespace layer::ScriptCallHost {

// Screens by name. One that is open already shows again. `layer` is that of the camera, 0 to 3. When this
// returns, the screen is open: its script has had awake, start and enable.
UIScene TryOpenUIScene(
    std::string_view name, int64_t chain, std::string_view modulePath = {}, int64_t layer = 0);
// The same in a later frame, once the prefab has loaded. Then `opened` hears the screen, or an empty one if
// it can't be loaded. A screen that is closed or hidden by name before that doesn't open, nor does any when
// all close. Then the host forgets `opened`: as long as it keeps it, the layer waits for that screen.
void TryAsyncOpenUIScene(
    std::string_view name, std::string_view modulePath, int64_t chain, Callback<UIScene> opened = {},
    int64_t layer = 0);
void TryShowUIScene(std::string_view name);
void TryHideUIScene(std::string_view name);  // it stays in memory, with its state
void TryCloseUIScene(std::string_view name);
UIScene FindUISceneByName(std::string_view name);      // shown or hidden
UIScene OnlyFindActiveUIScene(std::string_view name);  // shown
bool UIIsOpenByName(std::string_view name);

// Runs the call after that many frames. Unlike UIScene::postCall it belongs to no screen.
void PostCallScriptFunction(Callback<> call, int64_t frames = 1);

// Puts a copy of a prefab on the parent, at its origin and in its own size. Empty if it can't be loaded,
// or if the parent is empty.
Node SyncLoadUIPrefab(std::string_view prefab, Node parent);
void AddUIEmotion(Node parent, int64_t emotionId);

}  // namespace layer::ScriptCallHost
