#pragma once
#include <string_view>

// The host's scenes: the map that is loaded, its players, monsters and triggers.
namespace GameSceneManager {

// The module that the host calls for map triggers.
void InitUITriggerManager(std::string_view modulePath);

}  // namespace GameSceneManager
