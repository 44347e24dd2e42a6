/*
 * Sets up the cold wind forest as one LayeredActivity: its ids, texts and messages are given here,
 * and the steps are shared code. The map rule opens the panels beside the fight on entering, and
 * the spot at the gate reports when the player comes and goes.
 */
#include "features/trials/layers/ColdWindForestManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "host/MapTriggers.h"
#include "schema/ColdWindForestManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MapSpot.h"

namespace layer {
namespace ColdWindForestManager {

// The object is a template argument of its own handlers, so it has to stay a variable at namespace
// scope.
LayeredActivity forest{{
    .type = 121,
    .mapAi = MapAi::coldWindForest,
    .functionId = 322,
    .switchId = 265,
    .name = "ColdWindForest",
    .dialogue = "ColdWindForestDialoguePanel",
    .textPrefix = "hfsl_desc",
    .noActivityText = "寒风森林活动数据获取错误 id：{0}",
    .entries = {valueOfToday, 85},
    .enteredAt = {valueOfToday, 86},
    .npc = 5005,
    .teleport = GameSceneManager::LocalPlayerTeleportNextFloorNpc_ColdWindForest,
    .askDrops = sendLayeredRequest<msg::U2GS_GetBlzForestUI>,
    .buy = buyLayeredEntries<msg::U2GS_BlzForestBuyTimes, forest>,
    .enter = sendLayeredRequest<msg::U2GS_BlzForestEnterMap>,
    .nextLayer = msg::GS2U_GetBlzForestMapInfoSync::id,
    .news = tellsLayered<
        forest, msg::GS2U_GetBlzForestUIRet, msg::GS2U_BlzForestBuyTimesRet,
        msg::GS2U_GetBlzForestMapInfoSync, msg::GS2U_GetBlzForestMapExpUpdate,
        msg::GS2U_BlzForestBossListUpdate, msg::GS2U_BlzForestSettleAccounts>(),
}};

std::string activityName() { return forest.activityName(); }
void openScreen(int64_t id, Callback<> back) { forest.openScreen(id, std::move(back)); }

namespace {

const MapRule maps{{.ais = {MapAi::coldWindForest}, .entered = [](int64_t) { forest.openBesideFight(); }}};
// Pressing opens the dialogue directly. Standing here also makes goToNextLayer() open it instead
// of walking or teleporting.
const MapSpot gate{
    {.kind = 35,
     .press = [] { forest.openGateDialogue(); },
     .stands = [](bool isThere) { forest.setAtGate(isThere); }}};

}  // namespace
}  // namespace ColdWindForestManager

MODULE("manager/ColdWindForestManager", ColdWindForestManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
