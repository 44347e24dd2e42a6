#pragma once
#include "features/bosses/BossHuntManager.h"
#include "schema/BossHuntManager.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

struct DungeonBaseNewRow;

// For whoever hunts bosses without the hub, such as the assistant.
namespace BossHuntManager {

LookupResult<List<msg::OmenBoss>> bossesOn(int64_t mapId);  // missing until askBosses is answered
void askBosses(int64_t kind);
void hunt(int64_t mapId, int64_t bossId);   // enters at once: no price or time is looked at
int64_t entryLevel(const BossMapRow& map);  // the level that a player needs; in the nest the VIP level
struct MissingLevels {                      // the levels that the player would need; 0: theirs suffices
  int64_t level = 0, vip = 0;
  bool any() const { return level || vip; }
};
MissingLevels missingFor(const BossMapRow& map);

struct Ticket {
  Cost item = {}, money = {};  // an entry costs the item, or the money if the player lacks the item
  bool asksMoney() const { return money.count > 0 && !(item.count > 0 && item.enough()); }
};
Ticket ticketOfCursedLand(int64_t mapId);  // each entry of a day may cost more than the last
int64_t curse();                           // how cursed the player is, in the cursed land

// Personal bosses.
Ticket ticketOf(int64_t dungeonId);
List<const DungeonBaseNewRow*> personalBosses();
MissingLevels missingFor(const DungeonBaseNewRow& dungeon);
bool areRunsKnown(int64_t quickKind);  // whether the server has sent what runs() tells
void askRuns();
void enterPersonalBoss(int64_t dungeonId);

// World bosses.
using WorldBossState = decltype(msg::GS2U_GetBossWorldInfoResult::m_info)::value_type;
LookupResult<WorldBossState> worldBossOn(int64_t mapId);  // missing until askWorldBosses is answered
void askWorldBosses();
void enterWorldBoss(int64_t mapId, int64_t bossId);

}  // namespace BossHuntManager
}  // namespace layer
