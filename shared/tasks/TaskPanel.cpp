/*
 * Shows the tasks from heldTasks() as copies of one hidden template line, and redraws them
 * whenever the event TaskManager::changed comes.
 */
#include "screens/PanelScript.h"
#include "shared/tasks/drawTask.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Tasks/Task", hidden()},
        {"Tasks", copies("Tasks/Task", TaskManager::heldTasks, drawTask)},
    };
  }
  void enable() override { redrawsOn(TaskManager::changed); }
};

}  // namespace

SCREEN(TaskManager::TaskPanel, Panel)

}  // namespace layer
