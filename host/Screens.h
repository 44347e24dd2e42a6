#pragma once
#include <string_view>

#include "host/UIScene.h"

namespace layer::ScriptCallHost {

// Screens by name. One that is open already shows again. The layer is that of the camera, 0 to 3.
// Opening is done when this returns: the script is there and has had awake, start and enable.
UIScene TryOpenUIScene(
    std::string_view name, int64_t chain, std::string_view modulePath = {}, int64_t layer = 0);
// The same in a later frame, when its prefab has loaded.
void TryAsyncOpenUIScene(
    std::string_view name, std::string_view modulePath, int64_t chain, Callback<UIScene> opened = {},
    int64_t layer = 0);
void TryShowUIScene(std::string_view name);
void TryHideUIScene(std::string_view name);  // keeps it
void TryCloseUIScene(std::string_view name);
UIScene FindUISceneByName(std::string_view name);      // shown or hidden
UIScene OnlyFindActiveUIScene(std::string_view name);  // shown
bool UIIsOpenByName(std::string_view name);

// After so many frames, whatever screens come and go.
void PostCallScriptFunction(Callback<> call, int64_t frames = 1);

// At the parent's origin and in its own size; empty when it can't be loaded.
Node SyncLoadUIPrefab(std::string_view prefab, Node parent);
void AddUIEmotion(Node parent, int64_t emotionId);

}  // namespace layer::ScriptCallHost
