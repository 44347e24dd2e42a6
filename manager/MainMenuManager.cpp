/*
 * Brings up the main screen for the current map and keeps the bag button and the notice flag
 * between calls. ShowPanel reads the map's settings, opens or updates the panel, then sees to the
 * chat and the panel for tasks or team, and only then sends OnMainMenuInit and arms the windows.
 * In a guide scene the main panels and the chat are left out, but the side panel and the message
 * still come.
 */
#include "manager/MainMenuManager.h"

#include "ConfigSplit/MapAiSetting.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "manager/FBManager.h"
#include "manager/MainMenuEntry.h"
#include "manager/OpenWindow.h"
#include "manager/TaskManager.h"
#include "schema/MainMenuManager.h"

namespace MainMenuManager {
namespace {

struct State {
  bool haveNotice = false;
  Node bagBtn;
};
ModuleState<State> state;

// The team's panel has no place where everybody fights for themselves.
bool showsTeam() {
  constexpr int64_t arena = 2910003, alone[] = {117, 6, 3};
  return FBManager::map().id != arena && !contains(alone, FBManager::map().ai);
}

void GS2U_EnergyUISync(const msg::GS2U_EnergyUISync&) { MainMenuEntry::refreshAll(); }
const Handlers handlers{GS2U_EnergyUISync};
void Reg() { handlers.reg(); }
void UnReg() { handlers.unreg(); }

}  // namespace

void ShowPanel() {
  const MapAISettingRow& setting = setData().orEmpty();
  const bool guide = GameSceneManager::IsGuideScene();
  // A panel that is already up is told of the new map; one is opened only if nobody took the
  // message.
  if (!guide && !panel.tell(&Panel::ChangeScene)) NewMainMenuPanel.Open();
  if (setting.AreaShow4 > 0 && !guide)
    for (auto chat : {"NewChatManager.ClearChatHistory", "NewChatManager.OpenMiniPanel"}) callFeature(chat);

  enum Beside { tasks = 1, tasksUnfolded, team, teamUnfolded };
  switch (setting.AreaShow7) {
    case tasks:
    case tasksUnfolded: TaskManager::MainMenutaskPanel(setting.AreaShow7 == tasksUnfolded); break;
    // With 3 the team panel opens only where showsTeam() allows it; 4 enters below that test and
    // opens it anyway.
    case team:
      if (!showsTeam()) break;
      [[fallthrough]];
    case teamUnfolded: BattleScenceTeamPanel.Open(); break;
  }
  if (!guide) MainMenuPanelDy.Open();
  iochandler::onmsg("OnMainMenuInit");
  OpenWindow::armAll();
}
Found<MapAISettingRow> setData() { return mapAiSetting(FBManager::map().id); }
void SetTweenposition() { MainMenuEntry::refreshAll(); }

Node bagBtn() { return state->bagBtn; }
void SetBagBtn(Node button) { state->bagBtn = button; }

bool haveNotice() { return state->haveNotice; }
void SetHaveNotice() { state->haveNotice = true; }

}  // namespace MainMenuManager

MODULE("manager/MainMenuManager", MainMenuManager, ShowPanel, Reg, UnReg)
