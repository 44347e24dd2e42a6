#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/GameSceneManager.h"

// The fight in the loaded map, as the host counts it.
namespace layer::BattleManager {

void SetDungeonState(int64_t state);
bool isLocalPlayerDead();
double localPlayerLife();             // the share of their hit points that is left
int64_t bossInFight();                // that the player strikes, or 0
void UpdateRewardState(bool isFull);  // the bosses of this map give the player nothing more today
void SetCurseFull(bool isFull);       // nor do they while the relics' curse is full
void SetAltarContested(bool is);      // servers fight for the relics' altar
bool ForcePushItem();                 // items are offered for use in this fight, whatever the map

// What was bought to become stronger in this map: how often in the left and in the right column, what it adds
// in 1/10000, and the buff. Nothing until the server told of it.
struct Inspired {
  std::array<int64_t, 2> bought = {};
  int64_t addition = 0, buffId = 0;
};
std::optional<Inspired> inspired(int64_t playerId);

int64_t MergeTimes();  // the runs that were merged into this one
void SetMergeTimes(int64_t runs);

struct BuffEffect {
  std::string description = {};
  int64_t attribute = 0, value = 0;  // in 1/10000
};
BuffEffect GetBuffEffect(int64_t buffId);

// Who fights. The host calls HostInfoToScript.OnCharacterHpUpdate when their hit points change.
struct Fighter {
  Entity entity = {};
  enum Kind { self, player, mirror } kind = self;  // a mirror fights in place of a player who isn't there
  int64_t level = 0;
  double life = 0, mostLife = 0;
};
List<Fighter> fighters();

double timeLeft();        // the seconds until the fight ends
double TotalCountDown();  // the seconds since the player came
int64_t TotalGainExp();   // and the experience
void SetTotalGainExp(int64_t exp);
double ExpMedicineBuffAddition();  // the share that potions add to it

}  // namespace layer::BattleManager
