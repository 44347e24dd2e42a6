/*
 * Makes the secret dungeons a tab of DungeonHubManager and translates their messages for it.
 * Opening the tab asks for the dungeons, and the reply updates the tab's counts and list in the
 * hub, which the getters here read. A sweep's reply goes to applySweep() with its result, dungeon
 * and gains.
 */
#include "shared/dungeons/hub/SecretDungeonManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "schema/SecretDungeonManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace SecretDungeonManager {

constexpr int64_t tab = DungeonHubManager::secret;

// Compares with one stored id, so it relies on ids that rise in the order of play: if 2510004 is
// stored, 2510003 is completed and 2510005 isn't.
bool isCompleted(int64_t dungeonId) { return dungeonId <= ServerValueManager::info().secretPassed; }
const List<msg::ExtendDungeon>& secretDungeonList() { return DungeonHubManager::dungeonsOf(tab); }
RunCounts counts() { return DungeonHubManager::countsOf(tab); }

namespace {

// Takes over the rule of the resource dungeons for this AI code: entering opens the battle info,
// and waves update the hub's counters.
const MapRule maps{DungeonHubManager::resourceMapRule(MapAi::secretDungeon)};

void askDungeons() { send(msg::U2GS_DungeonDragonInfo{}); }
void GS2U_DungeonDragonInfoRet(const msg::GS2U_DungeonDragonInfoRet& info) {
  DungeonHubManager::updateGroup(
      {tab, info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay, info.m_dungeonList});
}
void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult& reply) {
  DungeonHubManager::applySweep(tab, reply.m_result, StoryDungeonManager::sweptDungeon(reply), gains(reply));
}

// As screen is set, the hub opens that one for this tab instead of the shared DungeonHubTabPanel.
const DungeonHubManager::HubTab hubTab{
    {.id = tab,
     .tabGroup = DungeonHubManager::always,
     .nameKey = "Fuben_BaseDesc6",
     .dungeonID = 2510001,
     .tabFunctionId = 184,
     .tabSwitchId = 62,
     .runPriceKey = "ConsTimeID_Dun22",
     .screen = "SecretCopyPanel",
     .open = [](int64_t) { askDungeons(); },
     .type = MapAi::secretDungeon,
     .sweep = StoryDungeonManager::sweepDungeon}};

const Handlers handlers{GS2U_DungeonDragonInfoRet, GS2U_MopUpCopyMapResult};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace SecretDungeonManager

namespace SecretCopyManager = SecretDungeonManager;  // its name outside the layer
MODULE("ui/SecretCopy/SecretCopyManager", SecretCopyManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
