#include "features/activities/SeaFightManager.h"

#include "features/dungeons/MapRule.h"
#include "features/items/GetItemWayManger.h"
#include "features/menu/MainMenuEntry.h"
#include "shared/activities/TimedActivity.h"

namespace SeaFightManager {

static const GetItemWayManger::KeepsHere room{RoomPanelIsOpen, [] { return GetStr(87); }};
static const MainMenuEntry entry{
    {.name = "SeaFightBtn",
     .gate = {312},
     .area = MainMenuEntry::activities,
     .shows = [] { return !IsLock(); },
     .red = ShowMainMenuRedPoint}};
static const MapRule maps{{.ais = {mapAI()}, .leaving = [] { return GetStr(130); }}};
static const TimedActivity days{{.functionId = 312, .today = []() -> std::optional<bool> {
                                   return IsLock() ? std::optional(false) : std::nullopt;
                                 }}};

}  // namespace SeaFightManager
