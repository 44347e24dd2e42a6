#include "manager/MainMenuManager.h"

#include "ConfigSplit/MapAiSetting.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "manager/FBManager.h"
#include "manager/OpenWindow.h"

namespace MainMenuManager {
namespace {

struct State {
  bool haveNotice = false;
};
ModuleState<State> state;

}  // namespace

void ShowPanel() {
  MainMenuPanel.Open();
  OpenWindow::armAll();
}
Found<MapAISettingRow> setData() { return mapAiSetting(FBManager::map().id); }

bool haveNotice() { return state->haveNotice; }
void SetHaveNotice() { state->haveNotice = true; }

void Reg() { notBuilt(); }
void UnReg() { notBuilt(); }

}  // namespace MainMenuManager

MODULE("manager/MainMenuManager", MainMenuManager, ShowPanel, Reg, UnReg)
