#pragma once
#include "features/bosses/TheOmenManager.h"
#include "schema/TheOmenManager.h"
#include "shared/growth/Growth/Cost.h"

// Hunting bosses without the hub.
namespace TheOmenManager {

Found<List<msg::OmenBoss>> bossesOn(int64_t mapId);  // nothing until they were asked for
void askBosses(int64_t kind);
void hunt(int64_t mapId, int64_t bossId);   // nothing is asked first
int64_t entryLevel(const BossMapRow& map);  // that it asks for

// Personal bosses.
struct Ticket {
  Cost item = {}, money = {};  // either pays for an entry
};
Ticket ticketOf(int64_t dungeonId);
bool isKnown(int64_t quickKind);
void askRuns();
void enterPersonalBoss(int64_t dungeonId);

// World bosses.
using WorldBossState = decltype(msg::GS2U_GetBossWorldInfoResult::m_info)::value_type;
Found<WorldBossState> worldBossOn(int64_t mapId);  // nothing until they were asked for
void askWorldBosses();
void enterWorldBoss(int64_t mapId, int64_t bossId);

}  // namespace TheOmenManager
