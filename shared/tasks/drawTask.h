#pragma once
#include "host/Texts.h"
#include "screens/Page.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

// One of the player's tasks, wherever it shows: "Name" and "Progress"; a tap on "Btn_Go" has the host work on
// it.
inline void drawTask(Node line, const HostTaskManager::Task& task) {
  line.child("Name").setText(ScriptCallHost::phrase(TaskData.Get(task.id).orEmpty().task_name));
  line.child("Progress").setText(TaskManager::progress(task));
  line.child("Btn_Go/Text").setText(ScriptCallHost::phrase("TaskPanel_Go"));
  line.child("Btn_Go").onPress([id = task.id] { HostTaskManager::DealTask(id); });
}

}  // namespace layer
