#pragma once
#include "screens/Screen.h"

namespace layer::PlayerInfo {

// Shows how much the battle value has risen.
struct BattleValues {
  int64_t before = 0, now = 0;
};
inline const Screen<BattleValues> BattleValueRisePanel{
    .path = "ui/MainMenuPanel/FPChangeShow", .chain = 2001, .layer = 2};

}  // namespace layer::PlayerInfo
