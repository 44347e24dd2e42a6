#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/GameSceneManager.h"

// The fight on the loaded map. The host counts what happens there.
namespace layer::BattleManager {

void SetDungeonState(int64_t state);  // 1: the fight is prepared, 2: it runs, 3: it is over
bool isLocalPlayerDead();
double localPlayerLife();  // the share of the player's hit points that is left, 0 to 1
int64_t bossInFight();     // the boss that the player is fighting, by its id in the tables; 0: none
// True: the bosses of this map give the player no more rewards today.
void UpdateRewardState(bool isFull);
void SetCurseFull(bool isFull);   // the same, as long as the relics' curse is full
void SetAltarContested(bool is);  // several servers fight for the relics' altar
bool ForcePushItem();             // items are offered for use in this fight, whatever the map is

// The buffs that a player has bought for this map ("inspire"). There are two kinds: how often each was
// bought, what they add in 1/10000, and the buff. Empty until the server has told.
struct Inspired {
  std::array<int64_t, 2> bought = {};
  int64_t addition = 0, buffId = 0;
};
std::optional<Inspired> inspired(int64_t playerId);

int64_t MergeTimes();  // how many runs of the dungeon were merged into this one
void SetMergeTimes(int64_t runs);

struct BuffEffect {
  std::string description = {};
  int64_t attribute = 0, value = 0;  // the value is in 1/10000
};
BuffEffect GetBuffEffect(int64_t buffId);

// Those who fight. When their hit points change, the host calls HostInfoToScript.OnCharacterHpUpdate.
struct Fighter {
  Entity entity = {};
  enum Kind { self, player, mirror } kind = self;  // a mirror fights in place of a player who isn't there
  int64_t level = 0;
  double life = 0, mostLife = 0;
};
List<Fighter> fighters();

double timeLeft();        // seconds until the fight ends
double TotalCountDown();  // seconds since the player came
int64_t TotalGainExp();   // the experience that the player has gained since then
void SetTotalGainExp(int64_t exp);
double ExpMedicineBuffAddition();  // the share that potions add to that experience

}  // namespace layer::BattleManager
