/*
 * Describes one layered activity as a table and ties it to its surroundings. The listed server
 * messages, the entry to its map and the spot at its gate lead to the one object `sea`, so they
 * act on the same state.
 */
#include "features/trials/layers/SeaOfDemonsManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "schema/SeaOfDemonsManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MapSpot.h"

namespace layer {
namespace SeaOfDemonsManager {

// `buy` and `news` name `sea` inside its own initializer. As a template argument it stands for the
// object and not for its value, so it needn't be finished yet.
LayeredActivity sea{{
    .type = 111,
    .mapAi = MapAi::seaOfDemons,
    .functionId = 294,
    .switchId = 238,
    .name = "TheSeaOfDemons",
    .dialogue = "GoNextDialoguePanel",
    .textPrefix = "emzh_desc",
    .entries = {valueOfToday, 63},
    .enteredAt = {valueOfToday, 64},
    .askDrops = sendLayeredRequest<msg::U2GS_GetAcPlayUI>,
    .buy = buyLayeredEntries<msg::U2GS_AcPlayBuyTimes, sea>,
    .enter = sendLayeredRequest<msg::U2GS_AcPlayEnterMap>,
    .nextLayer = msg::GS2U_GetAcMapInfoSync::id,
    .news = tellsLayered<
        sea, msg::GS2U_GetAcPlayUIRet, msg::GS2U_AcPlayBuyTimesRet, msg::GS2U_GetAcMapInfoSync,
        msg::GS2U_GetAcMapExpUpdate, msg::GS2U_AcPlayBossListUpdate, msg::GS2U_AcPlaySettleAccounts>(),
}};

std::string activityName() { return sea.activityName(); }
void openScreen(int64_t id, Callback<> back) { sea.openScreen(id, std::move(back)); }

namespace {

const MapRule maps{{.ais = {MapAi::seaOfDemons}, .entered = [](int64_t) { sea.openBesideFight(); }}};
const MapSpot gate{
    {.kind = 32,
     .press = [] { sea.openGateDialogue(); },
     .stands = [](bool isThere) { sea.setAtGate(isThere); }}};

}  // namespace
}  // namespace SeaOfDemonsManager

namespace TheSeaOfDemonsManager = SeaOfDemonsManager;  // its name outside the layer
// Callers that look things up by string find openScreen as "OpenMainPanel".
MODULE("manager/TheSeaOfDemonsManager", TheSeaOfDemonsManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
