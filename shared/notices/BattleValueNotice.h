#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// Warns the player before they go where more battle value is needed than they have.
namespace layer::BattleValueNotice {

struct Warning {
  int64_t battleValue = 0, needBattleValue = 0;
  Callback<> go = {}, growStronger = {};
  int64_t Repress = 0;  // how hard the place suppresses the weak
};
inline const Screen<Warning> screen{
    .path = "ui/Common/BattleValueNotice", .chain = UISceneChainDef::CommonAcceptChain, .layer = 1};

void warn(const Warning& warning);  // goes on at once when there is nothing to warn of
bool isWaring(int64_t battleValue, int64_t needBattleValue, int64_t Repress = 0);

}  // namespace layer::BattleValueNotice
