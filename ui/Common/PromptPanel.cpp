/*
 * Shows one text and one button, both described by a Prompt. The button runs the prompt's
 * callback, which for a finished challenge is goOn: it leaves the dungeon or carries on with the
 * main task.
 */
#include "ui/Common/PromptPanel.h"

#include "CommonClass/PanelScript.h"
#include "core/message.h"
#include "host/HostTaskManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/UIManager.h"
#include "manager/FBManager.h"
#include "schema/TaskManager.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] { return ScriptCallHost::String(prompt_.textKey); })},
        {"Btn_Sure", press(&Panel::Press)},
        {"Btn_Sure/Text", says("确定")},
    };
  }
  void Press() {
    // Closing comes first, so a screen that the callback opens isn't closed right after.
    if (prompt_.closes) Close();
    prompt_.press();
  }

  // textKey is only a view, so the key must outlive the screen; string literals do.
  PromptPanel::Prompt prompt_;

 public:
  void Show(const PromptPanel::Prompt& prompt) { prompt_ = prompt; }
};

void goOn() {
  ScriptCallHost::TryHideUIScene("PlotMainPanel");
  UIManager::CloseSceneInScript("MainLineMainPanel", UISceneChainDef::FBMainlineSceneChain);
  // Outside the main city only the way back is requested, and the task is left alone.
  if (!FBManager::IsMainCity()) return FBManager::U2GS_RequestEnterMap();

  auto task = HostTaskManager::GetMainTask();
  auto row = task ? TaskData.Get(task->id) : nullptr;
  // Covers both a missing main task and one without a row in TaskData.
  if (!row) return;
  // At 5 of 5 the task is reported complete; at 4 of 5 it is carried on.
  if (task->m_progress >= row->target_num) send(msg::U2GS_TaskComplete{.m_taskID = task->id});
  else HostTaskManager::DealMainTask();
}

}  // namespace

SCREEN(PromptPanel::screen, Panel)

namespace PromptPanel {

void Init() { screen({"FBTiaozhanDesc", goOn}); }
void Show(Callback<> press) { screen({"FB_tilibuzu", press, false}); }
void ShowElite(Callback<> press) { screen({"FB_tilibuzu", press}); }
void ShowFaBao(Callback<> press) { ShowElite(press); }

}  // namespace PromptPanel

MODULE("ui/Common/PromptPanel", PromptPanel, Init, Show, ShowElite, ShowFaBao)
