#pragma once
#include <cstdint>
#include <string_view>

#include "host/Node.h"

// What the host shows over a fight. It has a screen of its own for that on every map but the main city. Once
// that is there, it calls HostInfoToScript.OnBattleUIInited. Countdowns that began before show from then on,
// unless the layer has ended them meanwhile: their nodes are there at once.
namespace layer::BattleUIManager {

void ShowStartCountDown(double seconds);
void HideStartCountDown();

// Counts down in the text's place "{0}". Whoever destroys the node ends it early; then `end` doesn't run.
Node PopCountDownTip(std::string_view text, double seconds, Callback<> end = {});
void DestroyPopTips();
void DeleteYanmoTips();                // the tips of the fight with the flame demon
void HideAutoAttackPanel(bool hides);  // the button that lets the player's figure fight by itself
void PlayerMoveToFight();              // the player's figure goes to where the others fight
void ClearLeaveTime();
void SetActiveTime(double seconds);  // shows the seconds until this map's activity opens
void CloseActiveOpenTime();

// Opens the map of the world, where the player chooses a field to fight on. `builds`: that of the bone yard,
// on which they build.
void OpenWorldMap(bool builds);
// Shows what players have written at the statues of storm dragon city, as lines that fly past:
// StormDragonCityBarragePanel.
void OpenStormBarragePanel(int64_t layer, int64_t chain);
void RefreshDeadPanel();  // what a player who has died may choose

}  // namespace layer::BattleUIManager
