#pragma once
#include "core/notBuilt.h"

// The settings that the player keeps on the device.
namespace GameSettingData {

inline void GetGameSettingLocalData() { notBuilt(); }

}  // namespace GameSettingData
