#pragma once
#include "CommonClass/Screen.h"

namespace PlayerInfo {

// How much the battle value rose: before and now.
inline const Screen<int64_t, int64_t> FPChangeShow{"FPChangeShow", "ui/MainMenuPanel/FPChangeShow", 2001, 2};

}  // namespace PlayerInfo
