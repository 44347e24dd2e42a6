#include "features/activities/SeaFightManager.h"

#include "features/dungeons/MapRule.h"
#include "features/items/GetItemWayManger.h"

namespace SeaFightManager {

static const GetItemWayManger::KeepsHere room{RoomPanelIsOpen, [] { return GetStr(87); }};
static const MapRule maps{{.ais = {mapAI()}, .leaving = [] { return GetStr(130); }}};

}  // namespace SeaFightManager
