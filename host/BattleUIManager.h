#pragma once
#include <cstdint>
#include <string_view>

#include "host/Node.h"

// What the host shows over a fight. On every map but the main city it has a screen of its own for that; once it is
// there, the host calls HostInfoToScript.OnBattleUIInited.
namespace layer::BattleUIManager {

void ShowStartCountDown(double seconds);
void HideStartCountDown();

// The text has a place for the seconds, "{0}". Whoever destroys the tip ends it early; the end doesn't run then.
Node PopCountDownTip(std::string_view text, double seconds, Callback<> end = {});
void DestroyPopTips();
void DeleteYanmoTips();                // of the fight with the flame demon
void HideAutoAttackPanel(bool hides);  // the button by which the player fights by itself
void PlayerMoveToFight();              // the player's figure goes where the others fight
void ClearLeaveTime();
void SetActiveTime(double seconds);  // until the activity of this map opens
void CloseActiveOpenTime();

void OpenWorldMap(bool opens);
// What players wrote at the statues of storm dragon city flies past: StormDragonCityBarragePanel.
void OpenStormBarragePanel(int64_t layer, int64_t chain);
void RefreshDeadPanel();  // the choices of a player who died

}  // namespace layer::BattleUIManager
