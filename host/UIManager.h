#pragma once
#include "host/UIScene.h"

// The host's screen manager.
namespace layer::UIManager {

UIScene FindUISceneByNameInScript(std::string_view name, int64_t chain);  // the layer doesn't call it

// A new screen from a prefab, named like the last part of its path, also beside others of that name.
UIScene OpenSceneInScript(
    std::string_view prefab, int64_t chain, std::string_view modulePath, int64_t layer = 0);
void CloseScene(UIScene scene);
void CloseSceneInScript(std::string_view name, int64_t chain);  // nor this
void CloseAllScene();
void ShowUIScene(UIScene scene);
void HideUIScene(UIScene scene);

// Names are joined by "|". What was hidden for a screen shows again with ShowBeHideScene.
void HideAllUIScene(UIScene but, std::string_view butNames = {});
void HideTopScene(int64_t fromChain, std::string_view butNames = {});
void ShowBeHideScene();

void OpenCameraTopUI();

}  // namespace layer::UIManager
