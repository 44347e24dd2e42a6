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
bool hasEntries();  // the player can enter once more today
int64_t levelNeeded();
void enterMap();

List<std::string> bonuses();  // a line for each collection of the player: what it adds on the battlefield

int64_t wave();  // the wave that is being fought; 0 before the first
// The next wave with a reward, and the next with a higher level of a god, of those that the player has never
// reached. 0: there is none.
struct RewardedWaves {
  int64_t reward = 0, level = 0;
};
RewardedWaves nextRewardedWaves();
int64_t levelOf(int64_t wave);       // the level of a god that this wave gives; 0: none
int64_t newLevel(int64_t lastWave);  // the level that a run up to that wave has brought; 0: no new one
std::string nameOfLevel(int64_t level);

// Events
inline constexpr std::string_view waveChanged = "DivinePowerBattlefieldBattlePanel_WaveChange",
                                  waveCleared = "DivinePowerBattlefieldBattlePanel_ShowTimeCountDown";

inline const Screen<> GodBattlefieldMainPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldMainPanel", .chain = 141, .layer = 1};
inline const Screen<> GodBattlefieldFightPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldBattlePanel", .chain = 97};
inline const Screen<msg::GS2U_DungeonGodSettleAccounts> GodBattlefieldResultPanel{
    .path = "ui/DivinePowerBattlefieldScript/DivinePowerBattlefieldResultPanel", .chain = 200, .layer = 2};

}  // namespace layer::GodBattlefieldManager
