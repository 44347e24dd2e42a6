#include "core/Module.h"
#include "core/guarded.h"
#include "features/assistant/AssistantManager.h"
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/couples/CouplingManager.h"
#include "features/couples/DateManager.h"
#include "features/couples/wedding/MarryManager.h"
#include "features/couples/wedding/ProposeAllLifeManager.h"
#include "features/guardians/GuardManager.h"
#include "features/guild/GuildManager.h"
#include "features/guild/camp/GuildStationManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "features/hang/AutohostManager.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "screens/Visited.h"
#include "shared/guides/OpenUI.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/ways/FindWayManager.h"
#include "states/BattleSceneState.h"

namespace layer {
namespace MainCityState {
namespace {

// What features do once the player is in a city.
constexpr void (*arrivals[])() = {ProposeAllLifeManager::openCalledTask, DateManager::leaveForDate,
                                  NewChatManager::shortenTalks,          GuildManager::askForAll,
                                  MarryManager::arrangeMainScreens,      [] { FindWayManager::resumeWay(); },
                                  PushItemManager::lookThroughBags,      OpenUI::runOnceInCity,
                                  PushItemManager::applyMapRules,        RedEnvelopes::offerAgain,
                                  NewChatManager::applyMapRules,         GuardManager::showExpiryNotice,
                                  AutohostManager::resumeInCity,         AssistantManager::openIcon};

int64_t init_script() {
  int64_t map = GameSceneManager::mapId();
  BattleSceneState::backInCity();
  MainMenuManager::showPanel();
  guarded([&] { GuildStationManager::arriveOn(map); });
  if (CouplingManager::palaceMap() == map) guarded(CouplingManager::goOnInPalace);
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
