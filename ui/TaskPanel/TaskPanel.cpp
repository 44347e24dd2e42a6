/*
 * Lists the held tasks by copying the hidden Tasks/Task row for drawTask to fill, and redraws on
 * TaskManager::changed.
 */
#include "CommonClass/PanelScript.h"
#include "ui/TaskPanel/TaskLine.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Tasks/Task", hidden()},
        {"Tasks", copies("Tasks/Task", TaskManager::held, drawTask)},
    };
  }
  void enable() override { on(TaskManager::changed, &Panel::redraw); }
};

}  // namespace

SCREEN(TaskManager::TaskPanel, Panel)
