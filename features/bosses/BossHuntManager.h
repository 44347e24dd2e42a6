#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "config/Table.h"
#include "core/List.h"
#include "host/Callback.h"

namespace layer {

struct BossMapRow;
namespace msg {
struct GS2U_CopyMapSettleAccounts;
}

// The boss hunts: maps of several kinds whose bosses come back. One screen leads to them all: the hub.
namespace BossHuntManager {

// Messages and jumps use the same numbers.
enum BossHuntKind : int64_t {
  DemonMaps = 1,    // of the player's own server
  DemonMapsAcross,  // shared by players of several servers
  DemonNest,
  CursedLand,
  PersonalBossMaps,
  PantheonIslands,  // of the player's own server
  WorldBoss,
  PantheonIslandsAcross,  // shared by players of several servers
  HolyWarRelics,
  StarryRuins,
  ElementTrial = 12,
  // Chiefs, whose features others bring along: of the dark flame, the dragon fire, the abyss and the relics
  DarkFlameChief,
  DragonFireChief,
  AbysmalSeaChief,
  RelicChief
};

// Opens the screen that lists this map, with the map and the boss chosen. False: the player may not go there
// and has read why, and `back` has run already.
bool openAt(int64_t mapId, int64_t bossId = 0, Callback<> back = {});
void openKind(int64_t kind, Callback<> back = {});  // 0: the demon maps
void openWorldBosses(int64_t mapId, Callback<> back = {});

struct BossMap {
  int64_t kind = 0;  // BossHuntKind; 0: no map of this feature, such as those of chiefs
  // Maps whose hunters the server counts together: the more there were, the sooner bosses return.
  int64_t mapFamily = 0;
  LookupResult<BossMapRow> row = {};  // missing where another table has the map, as for world bosses
};
BossMap bossMap(int64_t mapId);
int64_t levelOfBoss(int64_t mapId, int64_t bossId);  // 0: the map doesn't have that boss

// Bosses of a kind reward the player only a certain number of times a day.
int64_t rewardsTaken(int64_t kind);
struct Rewards {
  int64_t taken = 0, most = 0;
  int64_t left() const { return std::max<int64_t>(0, most - taken); }
};
Rewards rewardsOn(int64_t mapId);

// The bosses of the map that the player is in. Missing on maps without a list of bosses.
struct MapBoss {
  int64_t bossId = 0, level = 0;
  double returnsAt = 0;  // when it comes back, by the server's clock; 0: it is alive
};
std::optional<List<MapBoss>> bossesHere();

// The player's figure walks to this monster as soon as they enter a map of bosses.
void setTarget(int64_t monsterId);

void buyCursedLandRewards(int64_t times);  // further rewards of the cursed land for today
void buyPersonalFights(int64_t dungeonId, int64_t count);

// Personal and world bosses give a number of rewards each day. Some of them are quick: the player may take
// them without a fight.
enum QuickKind : int64_t { ofPersonalBosses = 1, ofWorldBosses };
struct Runs {
  int64_t left = 0, quick = 0;  // rewards left today, and how many of them may be quick
};
const Runs& runs(int64_t quickKind);  // all 0 until the server has sent them
bool offersQuickReward(int64_t quickKind);
// False: none is left. The player has read it, and may soon be led out of a personal boss's map.
bool hasRewardLeftOrSays(int64_t quickKind);
bool hasQuickRewardLeftOrSays(int64_t quickKind);
// Whether the player has the item for a fight, or else bound diamonds. `diamonds`: unbound ones count, too.
bool canPayPersonalBossOrSays(int64_t dungeonId, bool diamonds);
void requestQuickReward(int64_t mapId);
void openPersonalResult(const msg::GS2U_CopyMapSettleAccounts& end);

}  // namespace BossHuntManager
}  // namespace layer
