/*
 * Connects the secret dungeons to AcquireManager as one of its tabs. Opening the tab sends a
 * request, and the reply is passed on with the counts and the list of dungeons. AcquireManager
 * holds that state, so the getters here read it back from there. Results of sweeps take the same
 * way, through swept().
 */
#include "shared/dungeons/hub/SecretCopyManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "schema/CopyMapManager.h"
#include "schema/SecretCopyManager.h"
#include "shared/dungeons/hub/AcquireManager/AcquireManager.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/player/VariantDataSetInfo.h"

namespace layer {
namespace SecretCopyManager {

constexpr int64_t tab = AcquireManager::secret;

// Only the highest completed id is kept, so ids must rise in the order of play: with 2510003
// stored, 2510002 counts as completed and 2510004 doesn't.
bool isCompleted(int64_t dungeonId) { return dungeonId <= VariantDataSetInfo::info().SecretCopyComplete; }
const List<msg::ExtendDungeon>& secretDungeonList() { return AcquireManager::dungeonsOf(tab); }
RunCounts counts() { return AcquireManager::countsOf(tab); }

namespace {

const MapRule maps{AcquireManager::resourceMapRule(MapAi::secretDungeon)};

void askDungeons() { send(msg::U2GS_DungeonDragonInfo{}); }
void GS2U_DungeonDragonInfoRet(const msg::GS2U_DungeonDragonInfoRet& info) {
  AcquireManager::know(
      {tab, info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay, info.m_dungeonList});
}
void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult& reply) {
  AcquireManager::swept(tab, reply.m_result, CopyMapManager::sweptDungeon(reply), gains(reply));
}

// open ignores its argument and only sends the request; the data comes later, with
// GS2U_DungeonDragonInfoRet.
const AcquireManager::HubTab hubTab{
    {.id = tab,
     .copyType = AcquireManager::always,
     .nameKey = "Fuben_BaseDesc6",
     .dungeonID = 2510001,
     .openId = 184,
     .serviceId = 62,
     .consumeId = "ConsTimeID_Dun22",
     .screen = "SecretCopyPanel",
     .open = [](int64_t) { askDungeons(); },
     .type = MapAi::secretDungeon,
     .sweep = CopyMapManager::U2GS_MopUpCopyMap}};

const Handlers handlers{GS2U_DungeonDragonInfoRet, GS2U_MopUpCopyMapResult};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace SecretCopyManager

MODULE("ui/SecretCopy/SecretCopyManager", SecretCopyManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
