#pragma once
#include "host/UIScene.h"

// The host's screen manager.
namespace layer::UIManager {

// The layer doesn't call this one, nor CloseSceneInScript.
UIScene FindUISceneByNameInScript(std::string_view name, int64_t chain);

// Opens a new screen from a prefab. Its name is the last part of the path, even if others of that name show.
UIScene OpenSceneInScript(
    std::string_view prefab, int64_t chain, std::string_view modulePath, int64_t layer = 0);
void CloseScene(UIScene scene);
void CloseSceneInScript(std::string_view name, int64_t chain);
void CloseAllScene();
void ShowUIScene(UIScene scene);
void HideUIScene(UIScene scene);

// Hides screens, from that chain on or all, but not those that are named; names are joined by "|".
// ShowBeHideScene shows them again.
void HideAllUIScene(UIScene but, std::string_view butNames = {});
void HideTopScene(int64_t fromChain, std::string_view butNames = {});
void ShowBeHideScene();

void OpenCameraTopUI();

}  // namespace layer::UIManager
