#pragma once
#include "features/bosses/BossHuntManager.h"
#include "schema/BossHuntManager.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

struct DungeonBaseNewRow;

// Hunting bosses without the hub.
namespace BossHuntManager {

LookupResult<List<msg::OmenBoss>> bossesOn(int64_t mapId);  // nothing until they were asked for
void askBosses(int64_t kind);
void hunt(int64_t mapId, int64_t bossId);   // nothing is asked first
int64_t entryLevel(const BossMapRow& map);  // that it asks for
struct MissingLevels {                      // what the player hasn't reached: 0 is nothing
  int64_t level = 0, vip = 0;
  bool any() const { return level || vip; }
};
MissingLevels missingFor(const BossMapRow& map);

struct Ticket {
  Cost item = {}, money = {};  // either pays for an entry
  bool asksMoney() const { return money.count > 0 && !(item.count > 0 && item.enough()); }
};
Ticket ticketOfLand(
    int64_t mapId);  // of the cursed land: it takes the more, the more entries there were today
int64_t curse();     // that the player has gathered there

// Personal bosses.
Ticket ticketOf(int64_t dungeonId);
List<const DungeonBaseNewRow*> personalBosses();
MissingLevels missingFor(const DungeonBaseNewRow& dungeon);
bool isKnown(int64_t quickKind);
void askRuns();
void enterPersonalBoss(int64_t dungeonId);

// World bosses.
using WorldBossState = decltype(msg::GS2U_GetBossWorldInfoResult::m_info)::value_type;
LookupResult<WorldBossState> worldBossOn(int64_t mapId);  // nothing until they were asked for
void askWorldBosses();
void enterWorldBoss(int64_t mapId, int64_t bossId);

}  // namespace BossHuntManager
}  // namespace layer
