#pragma once
#include <optional>
#include <span>
#include <string>

#include "config/Table.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"
#include "schema/DungeonManager.h"
#include "schema/GodBattlefieldManager.h"
#include "screens/Screen.h"
#include "shared/player/ServerValue.h"

namespace layer::GodBattlefieldManager {

inline constexpr ServerValue entriesToday{valueOfToday, 53};

inline constexpr int64_t dungeon = 2440001;
const DungeonBaseNewRow& dungeonRow();
const GodBattleBaseRow& battlefieldRow();
bool hasEntries();  // left for today
int64_t levelNeeded();
void enterMap();

List<std::string> bonuses();  // how each collection of the player helps there

int64_t wave();  // that is fought; 0 before the first
// The waves that the player hasn't reached before and that give something; 0: none does.
struct RewardedWaves {
  int64_t award = 0, level = 0;
};
RewardedWaves nextRewardedWaves();
int64_t levelOf(int64_t wave);       // of a god, that this wave gives
int64_t newLevel(int64_t lastWave);  // that a run has brought; 0 without a higher one
std::string nameOfLevel(int64_t level);

inline constexpr std::string_view waveChanged = "DivinePowerBattlefieldBattlePanel_WaveChange",
                                  waveCleared = "DivinePowerBattlefieldBattlePanel_ShowTimeCountDown";

inline const Screen<> GodBattlefieldMainPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldMainPanel", .chain = 141, .layer = 1};
inline const Screen<> GodBattlefieldFightPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldBattlePanel", .chain = 97};
inline const Screen<msg::GS2U_DungeonGodSettleAccounts> GodBattlefieldResultPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldResultPanel", .chain = 200, .layer = 2};

}  // namespace layer::GodBattlefieldManager
