/*
 * Ties one kind of dungeon to the shared dungeon hub. Requests for the dungeons and for sweeps go
 * to the server from here, and the replies are passed on to the hub, which keeps the dungeons and
 * counts. What the getters return is therefore as old as the last reply; opening the tab asks
 * anew.
 */
#include "features/trials/layers/SeaOfAbyssManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "schema/SeaOfAbyssManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace SeaOfAbyssManager {

constexpr int64_t tab = DungeonHubManager::seaOfAbyss;

// Rests on ids that rise in the order of play: once 2430004 is passed, 2430003 counts as completed
// too.
bool isCompleted(int64_t dungeonId) { return dungeonId <= ServerValueManager::info().abyssPassed; }
const List<msg::ExtendDungeon>& abyssDungeons() { return DungeonHubManager::dungeonsOf(tab); }
RunCounts counts() { return DungeonHubManager::countsOf(tab); }

void sweep(int64_t dungeonId, bool callsBoss) { send(msg::U2GS_OrnamentSweep{dungeonId, callsBoss}); }

namespace {

const MapRule maps{DungeonHubManager::resourceMapRule(MapAi::seaOfAbyss)};

void askForDungeons() { send(msg::U2GS_DungeonOrnamentInfo{}); }
void GS2U_DungeonOrnamentInfoRet(const msg::GS2U_DungeonOrnamentInfoRet& info) {
  DungeonHubManager::updateGroup(
      {tab, info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay, info.m_dungeonList});
}
void GS2U_OrnamentSweepRet(const msg::GS2U_OrnamentSweepRet& reply) {
  // The error code is handed on untested, so it is for the hub to tell a failed sweep from a good
  // one.
  DungeonHubManager::applySweep(tab, reply.m_err_code, reply.m_dungeon_id, gains(reply));
}

const DungeonHubManager::HubTab hubTab{
    {.id = tab,
     .tabGroup = DungeonHubManager::always,
     .nameKey = "JumpWay_Desc291",
     .dungeonID = 2430001,
     .tabFunctionId = 270,
     .tabSwitchId = 214,
     .promotionKind = 12,
     .screen = "SeaOfAbyssPanel",
     .open = [](int64_t) { askForDungeons(); },
     .type = MapAi::seaOfAbyss,
     .sweep = [](int64_t dungeonId) { sweep(dungeonId); },
     .bossPrice =
         [](int64_t dungeonId) {
           // A dungeon without an entry in the table gives an empty record and so an empty price,
           // just like one without a boss.
           const auto& price = OrnamentDungeonData.Get(dungeonId).orEmpty().CallBossConsume;
           return price.empty() ? Cost() : flatCost(price);  // some have no boss to call
         },
     .sweepWithBoss = [](int64_t dungeonId) { sweep(dungeonId, true); }}};

const Handlers handlers{GS2U_DungeonOrnamentInfoRet, GS2U_OrnamentSweepRet};

}  // namespace
}  // namespace SeaOfAbyssManager

// The first of these names only leads to a request for the dungeons; the call itself opens no
// screen.
MODULE(
    "ui/SeaOfAbyss/SeaOfAbyssManager", SeaOfAbyssManager,
    knownAs("NoticeOpenSeaOfAbyssPanel", askForDungeons), knownAs("IsSeaOfAbyssCompleted", isCompleted))

}  // namespace layer
