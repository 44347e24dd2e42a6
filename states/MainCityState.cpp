/*
 * Sets the game up when the player arrives in a city and tidies up when they leave. init_script
 * resets the lesson flag that BattleSceneState keeps, shows the main menu, lets the guild camp and
 * the couples' palace react to the map, and then runs the arrivals in the order of their list.
 * release ends the visits and closes two panels.
 */
#include "core/Module.h"
#include "core/guarded.h"
#include "features/assistant/AssistantManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DateManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/guardians/GuardianManager.h"
#include "features/guild/GuildManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "features/idle/IdleManager.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "screens/VisitListener.h"
#include "shared/guides/FeatureWays.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/ways/FindWayManager.h"
#include "states/BattleSceneState.h"

namespace layer {
namespace MainCityState {
namespace {

// These run once the player is in a city.
constexpr void (*arrivals[])() = {
    LoveTaskManager::openCalledTask,  DateManager::leaveForDate,          ChatManager::shortenTalks,
    GuildManager::askForAll,          WeddingManager::arrangeMainScreens, [] { FindWayManager::resumeWay(); },
    PushItemManager::lookThroughBags, FeatureWays::runOnceInCity,         PushItemManager::applyMapRules,
    RedEnvelopes::offerAgain,         ChatManager::applyMapRules,         GuardianManager::showExpiryNotice,
    IdleManager::resumeInCity,        AssistantManager::openIcon};

int64_t init_script() {
  int64_t map = GameSceneManager::mapId();
  // Without this, `taught` could stay true from an earlier trip and keep the next map's lesson
  // from opening.
  BattleSceneState::forgetTeaching();
  MainMenuManager::showPanel();
  guarded([&] { GuildCampManager::arriveOn(map); });
  // Runs before the arrivals, and only on the palace's own map.
  if (CoupleManager::palaceMap() == map) guarded(CoupleManager::goOnInPalace);
  // Each arrival has a guarded call of its own, rather than one around the whole loop.
  for (auto arrive : arrivals) guarded(arrive);
  return 1;
}

int64_t init() { return 1; }

void release() {
  Visits::endWithMap();
  ScriptCallHost::TryCloseUIScene("MainMenuPanel");
  ScriptCallHost::TryCloseUIScene("GuildCampPanel");
}

}  // namespace
}  // namespace MainCityState

MODULE("gamestate/MainCityState", MainCityState, init_script, init, release)

}  // namespace layer
