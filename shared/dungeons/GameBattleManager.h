#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "schema/GameBattleManager.h"
#include "screens/Screen.h"

// What goes on beside the fights of the maps: calls for the guild, bosses to attack together, notices.
namespace layer::GameBattleManager {

// Events
inline constexpr std::string_view resumed = "OnHeartResume";

bool isMonsterBoss(int64_t monsterId);
std::string nameOfMonster(int64_t monsterId);  // "" for one that no table knows
// Of the monster at that place in a dungeon's `MonsterAttr`: a fixed level, or one that follows the player's
// or the world's.
int64_t levelOfMonster(const List<List<int64_t>>& attributes, int64_t place);

void callForHelp();  // tells the guild's chat where the player is

// Officers call the guild's members to them: they ask when the guild was called last, and read the price.
bool canCallGuild();
void openGuildCall();

struct CallPrice {
  bool isFree = false, canCall = true;
  int64_t boundDiamondCost = 0;   // bound diamonds
  int64_t secondsToCheapest = 0;  // seconds until the price is at its lowest
  bool operator==(const CallPrice&) const = default;
};
CallPrice callPrice(int64_t lastCallTime, int64_t times);

const msg::GS2U_FireTheBossList& guildTargets();
int64_t attackedBoss();  // which of them is attacked now
inline constexpr std::string_view attackedBossChanged = "FireTheBoss";
inline const Screen<int64_t> GuildTargetPanel{
    .path = "ui/GameBattle/FireBossPanel", .chain = Chains::behindMainMenu, .later = true};

}  // namespace layer::GameBattleManager
