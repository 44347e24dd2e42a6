#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// Warns the player before they go where more battle value is needed than they have.
namespace layer::BattleValueNotice {

struct Warning {
  int64_t battleValue = 0, needBattleValue = 0;
  Callback<> go = {}, growStronger = {};
  int64_t suppression = 0;  // how hard the place is on weak players: a row of "BattlePointWaringTime"
};
inline const Screen<Warning> BattleValueWarningPanel{
    .path = "ui/Common/BattleValueNotice", .chain = Chains::questionScreens, .layer = 1};

void warn(const Warning& warning);  // runs `go` at once when there is nothing to warn of
bool needsWarning(int64_t battleValue, int64_t needBattleValue, int64_t suppression = 0);

}  // namespace layer::BattleValueNotice
