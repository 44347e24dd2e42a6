#pragma once
#include <cstdint>

#include "screens/Screen.h"

// What the player has set on this device for all of the game.
namespace layer::SettingsManager {

inline const Screen<Callback<>> SettingsPanel{
    .path = "ui/GameSettingNewPanel/GameSettingNewPanel", .chain = 1000};
void Open(int64_t page, Callback<> back);  // there is a single page

}  // namespace layer::SettingsManager
