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

// The boss hunts: maps with bosses that come back, by kinds, behind one hub.
namespace BossHuntManager {

enum BossHuntKind : int64_t {  // also in messages and jumps
  DemonMaps = 1,               // demon maps of this server
  DemonMapsAcross,             // and across servers
  DemonNest,                   // the demon nest
  CursedLand,                  // the cursed land
  PersonalBossMaps,
  PantheonIslands,  // the pantheon's island on this server
  WorldBoss,
  PantheonIslandsAcross,  // and across servers
  HolyWarRelics,
  StarryRuins,
  ElementTrial = 12,
  DarkFlameChief,  // the chiefs
  DragonFireChief,
  AbysmalSeaChief,
  RelicChief
};

// The hub on the kind of a map, at one of its bosses. False: refused, and `back` has run already.
bool openAt(int64_t mapId, int64_t bossId = 0, Callback<> back = {});
void openKind(int64_t kind, Callback<> back = {});
void openWorldBosses(int64_t mapId, Callback<> back = {});

struct BossMap {                      // whichever table has the map
  int64_t kind = 0;                   // BossHuntKind; 0: none of the hub's
  int64_t mapFamily = 0;              // the server's number of its family, for respawn times
  LookupResult<BossMapRow> row = {};  // nothing for personal and world bosses
};
BossMap bossMap(int64_t mapId);
int64_t levelOfBoss(int64_t mapId, int64_t bossId);  // 0: it isn't there

// The rewards of today: how many of a kind the player has taken, and what is left on one of its maps.
int64_t rewardsTaken(int64_t kind);
struct Rewards {
  int64_t taken = 0, most = 0;
  int64_t left() const { return std::max<int64_t>(0, most - taken); }
};
Rewards rewardsOn(int64_t mapId);

// The bosses of the map that the player is in; nothing where none are listed.
struct MapBoss {
  int64_t bossId = 0, level = 0;
  double returnsAt = 0;  // when it comes back, by the server's clock; 0: it is alive
};
std::optional<List<MapBoss>> bossesHere();

void setTarget(int64_t monsterId);  // the player goes to it on the next map of bosses

void buyMapRewards(int64_t times);
void buyPersonalFights(int64_t dungeonId, int64_t count);

// Rewards of personal and world bosses, also without a fight.
enum QuickKind : int64_t { ofPersonalBosses = 1, ofWorldBosses };
struct Runs {
  int64_t left = 0, quick = 0;  // rewards, and quick rewards, left today
};
const Runs& runs(int64_t quickKind);  // none until the server has told
bool offersQuickReward(int64_t quickKind);
bool hasRewardLeft(int64_t quickKind);  // says why not
bool hasQuickRewardLeft(int64_t quickKind, bool silent = false);
bool canPayPersonalBoss(int64_t dungeonId, bool diamonds);
void requestQuickReward(int64_t mapId);
void openPersonalResult(const msg::GS2U_CopyMapSettleAccounts& end);

}  // namespace BossHuntManager
}  // namespace layer
