/*
 * Fills in the settings of a layered activity and hooks it up to the map rule, the map spot and
 * the module registry. Requests go out through the senders in the table, and replies, map entry
 * and the gate come back to the same `sea`.
 */
#include "features/trials/layers/TheSeaOfDemonsManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "schema/TheSeaOfDemonsManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/Spot.h"

namespace layer {
namespace TheSeaOfDemonsManager {

LayeredActivity sea{{
    .type = 111,
    .mapAi = MapAi::seaOfDemons,
    .functionId = 294,
    .switchId = 238,
    .name = "TheSeaOfDemons",
    .dialogue = "GoNextDialoguePanel",
    .texts = "emzh_desc",
    .entries = {Variant_Type_DynamicPlayer, 63},
    .enteredAt = {Variant_Type_DynamicPlayer, 64},
    .askDrops = sendsLayered<msg::U2GS_GetAcPlayUI>,
    .buy = buysLayered<msg::U2GS_AcPlayBuyTimes, sea>,
    .enter = sendsLayered<msg::U2GS_AcPlayEnterMap>,
    .nextLayer = msg::GS2U_GetAcMapInfoSync::id,
    .news = tellsLayered<
        sea, msg::GS2U_GetAcPlayUIRet, msg::GS2U_AcPlayBuyTimesRet, msg::GS2U_GetAcMapInfoSync,
        msg::GS2U_GetAcMapExpUpdate, msg::GS2U_AcPlayBossListUpdate, msg::GS2U_AcPlaySettleAccounts>(),
}};

std::string activityName() { return sea.activityName(); }
void openScreen(int64_t id, Callback<> back) { sea.openScreen(id, std::move(back)); }

namespace {

// The argument is dropped: whatever it is, there is one `sea` to open beside the fight.
const MapRule maps{{.ais = {MapAi::seaOfDemons}, .entered = [](int64_t) { sea.openBesideFight(); }}};
// `stands` is handed true or false, so `sea` can also learn that the player has walked off.
const Spot gate{
    {.kind = 32,
     .press = [] { sea.openGateDialogue(); },
     .stands = [](bool isThere) { sea.setAtGate(isThere); }}};

}  // namespace
}  // namespace TheSeaOfDemonsManager

MODULE("manager/TheSeaOfDemonsManager", TheSeaOfDemonsManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
