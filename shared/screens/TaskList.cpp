/*
 * Draws tasks with their rewards as part of a screen. The list calls the owner's function for its
 * tasks and draw() for each row, and a press on a row's button hands the task's id to the owner's
 * `claim`. Nothing is sorted here unless the owner uses sortReadyFirst().
 */
#include "shared/screens/TaskList.h"

#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/screens/ItemCells.h"

namespace layer {

std::string taskProgress(int64_t value, int64_t target, bool isReached) {
  return Markup::withColour(isReached ? "#039A0A" : "#C32E03", str("(", value, "/", target, ")"));
}
void sortReadyFirst(List<TaskShown>& tasks) {
  // The negated state gives -1 for ready, 0 for doing and 1 for claimed, so ascending order puts
  // them in that sequence, and lower ids first within each.
  std::ranges::stable_sort(tasks, {}, [](const TaskShown& task) { return std::pair(-task.state, task.id); });
}

TaskList::TaskList(
    Page& owner, std::string_view path, Function<List<TaskShown>()> tasks, Callback<int64_t> claim,
    TaskTexts texts)
    : Page(owner, path), tasks_(std::move(tasks)), claim_(std::move(claim)), texts_(texts) {
  turnOn(true);
}

Controls TaskList::controls() {
  return {
      {"Task", hidden()},
      {"List", copies("Task", tasks_, &TaskList::draw)},
  };
}

void TaskList::draw(Node row, const TaskShown& task) const {
  row.child("Text").setText(task.text);
  row.child("Sprite").setActive(!task.sprite.empty());
  if (!task.sprite.empty()) row.child("Sprite").setSprite(task.sprite);
  row.child("Progress").setText(task.progress);
  showItemCells(row.child("Rewards"), task.rewards);
  const Node button = row.child("Btn_Claim");
  const bool isDoing = task.state == TaskShown::doing, saysSo = !texts_.doing.empty();
  // A task in progress shows either the button, which is then disabled, or the "Doing" text, never
  // both.
  button.setActive(task.state == TaskShown::ready || (isDoing && !saysSo));
  button.child("Text").setText(ScriptCallHost::phrase(task.isForSale ? "MonthCard_Buy" : texts_.claim));
  button.setRedPoint(task.state == TaskShown::ready && !task.isForSale);
  button.setEnabled(task.state == TaskShown::ready);
  // Copies the callback and the id, as the press comes long after `task` has gone out of reach.
  button.onPress([claim = claim_, id = task.id] { claim(id); });
  row.child("Claimed").setActive(task.state == TaskShown::claimed);
  row.child("Claimed").setText(ScriptCallHost::phrase(texts_.claimed));
  // Without such a text the "Doing" child isn't touched, so a row may lack it.
  if (!saysSo) return;
  row.child("Doing").setActive(isDoing);
  row.child("Doing").setText(ScriptCallHost::phrase(texts_.doing));
}

}  // namespace layer
