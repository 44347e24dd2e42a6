#include "core/Module.h"
#include "features/couples/CouplingManager.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "shared/menu/MainMenuManager.h"
#include "states/BattleSceneState.h"

namespace MainCityState {
namespace {

int64_t init_script() {
  int64_t map = GameSceneManager::mapId();
  BattleSceneState::backInCity();
  MainMenuManager::ShowPanel();
  callFeature("GuildStationManager.CheckEnterGuildCamp", {map});
  if (CouplingManager::CoupleNPCMap() == map) callFeature("CouplingManager.OnEnterYueLaoGong");
  for (auto function :
       {"ProposeAllLifeManager.OpenCalledTask", "NewChatManager.CheckPrivateClear", "GuildManager.Request",
        "MarryManager.HideOrShowMainPanelInWedding", "FindWayManager.CheckFindWay",
        "PushItemManager.CheckItemInBag", "OpenUI.OnBackCityCall", "PushItemManager.CheckMapAI",
        "GuildBonfire.RefreshRedShow", "NewChatManager.CheckMapAI", "GuardManager.MainCityGuardHint",
        "AutohostManager.OnEnterMap", "AiFridayMgr.OpenIcon"})
    callFeature(function);
  return 1;
}

int64_t init() { return 1; }

void release() {
  ScriptCallHost::TryCloseUIScene("MainMenuPanel");
  ScriptCallHost::TryCloseUIScene("GuildCampPanel");
}

}  // namespace
}  // namespace MainCityState

MODULE("gamestate/MainCityState", MainCityState, init_script, init, release)
