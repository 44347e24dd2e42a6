#include "manager/MainMenuManager.h"

#include "ConfigSplit/MapAiSetting.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "manager/FBManager.h"
#include "manager/OpenWindow.h"
#include "manager/TaskManager.h"

namespace MainMenuManager {
namespace {

struct State {
  bool haveNotice = false;
};
ModuleState<State> state;

}  // namespace

void ShowPanel() {
  enum Beside { tasks = 1, tasksUnfolded };
  MainMenuPanel.Open();
  if (int64_t beside = setData().orEmpty().AreaShow7; beside == tasks || beside == tasksUnfolded)
    TaskManager::MainMenutaskPanel(beside == tasksUnfolded);
  OpenWindow::armAll();
}
Found<MapAISettingRow> setData() { return mapAiSetting(FBManager::map().id); }

bool haveNotice() { return state->haveNotice; }
void SetHaveNotice() { state->haveNotice = true; }

void Reg() { notBuilt(); }
void UnReg() { notBuilt(); }

}  // namespace MainMenuManager

MODULE("manager/MainMenuManager", MainMenuManager, ShowPanel, Reg, UnReg)
