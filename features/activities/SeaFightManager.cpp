/*
 * Enters the sea fight in the shared lists of items, menu entries, map spots, map rules and
 * activities. The callbacks ask isLocked() anew, so entry and spot follow its answer.
 */
#include "features/activities/SeaFightManager.h"

#include "shared/activities/TimedActivity.h"
#include "shared/dungeons/MapRule.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MapSpot.h"

namespace layer::SeaFightManager {

static const ItemWayManager::KeepsHere room{roomPanelIsOpen, [] { return panelText(87); }};
static const MainMenuEntry entry{
    {.name = "SeaFightBtn",
     .gate = {functionId},
     .area = MainMenuEntry::activities,
     .shows = [] { return !isLocked(); },
     .red = isRed}};
static const MapSpot place{{.kind = 34, .isOpen = [] { return !isLocked(); }}};
// mapAI() is read once, when this object is built; the leaving text is fetched when needed.
static const MapRule maps{{.ais = {mapAI()}, .leaving = [] { return panelText(130); }}};
// Says "not today" while locked, and otherwise gives no answer of its own.
static const TimedActivity days{{.functionId = functionId, .today = []() -> std::optional<bool> {
                                   return isLocked() ? std::optional(false) : std::nullopt;
                                 }}};

}  // namespace layer::SeaFightManager
