#pragma once
#include <cstdint>

#include "screens/Screen.h"

// The screen on which players change how the game behaves on this device.
namespace layer::SettingsManager {

inline const Screen<Callback<>> SettingsPanel{
    .path = "ui/GameSettingNewPanel/GameSettingNewPanel", .chain = 1000};
void Open(int64_t page, Callback<> back);  // there is a single page

}  // namespace layer::SettingsManager
