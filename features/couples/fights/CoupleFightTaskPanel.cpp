/*
 * Joins the table of fight tasks with the player's progress from the server and lets the player
 * take the rewards. Enabling the panel asks for the progress, and the reply rebuilds the task
 * list. Taking a reward sends a request, and its reply marks the task as taken. Both replies end
 * in show(), which sorts the list and redraws it.
 */
#include "schema/CoupleFightTaskPanel.h"
#include "core/lookUp.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// The tasks of the fights. Those whose reward can be taken come first, and those whose reward was taken last.
class TaskPanel final : public PanelScript {
  struct Task {
    FightLoveTaskRow row;
    // Stays 0, with taken false, for a task that the server's reply leaves out.
    int64_t done = 0;
    bool taken = false;
    bool isClaimable() const { return !taken && done >= row.CondPara; }
  };

  Controls controls() override {
    return {
        {"Title", label("LoverFight_Tasks")},
        {"Btn_Quit", press(&TaskPanel::Close)},
        {"Task", hidden()},
        {"List", copies(
                     "Task", [this] { return tasks_; }, &TaskPanel::draw)},
    };
  }
  void awake() override { on(&TaskPanel::GS2U_GainCoupleFightAchievementRet); }
  void enable() override {
    on(&TaskPanel::GS2U_GetCoupleFightAchievementRet);
    send(msg::U2GS_GetCoupleFightAchievement{});
  }

  void GS2U_GetCoupleFightAchievementRet(const msg::GS2U_GetCoupleFightAchievementRet& reply) {
    tasks_.clear();
    // The table decides which tasks are listed, so one without progress still appears, and an
    // entry of the reply without a table row is dropped.
    for (const auto& row : FightLoveTaskData.rows()) {
      auto progress = lookUp(reply.m_infoList, row.ID, [](const auto& entry) { return entry.m_id; });
      if (!progress) tasks_.push_back({row});
      else tasks_.push_back({row, progress->m_value, progress->m_isAward});
    }
    show();
  }
  void GS2U_GainCoupleFightAchievementRet(const msg::GS2U_GainCoupleFightAchievementRet& reply) {
    // A refused request leaves the task claimable, so the button stays.
    if (refused(reply.m_result)) return;
    for (Task& task : tasks_)
      if (task.row.ID == reply.m_id) {
        task.taken = true;
        CommonNotice::showGained(CommonUI::rewards(task.row.Award));
      }
    show();
  }
  void show() {
    // False sorts before true: a claimable task has the key (false, false), an unfinished one
    // (false, true) and a taken one (true, true). Equal keys keep their order.
    std::ranges::stable_sort(
        tasks_, {}, [](const Task& task) { return std::pair(task.taken, !task.isClaimable()); });
    redraw();
  }

  void draw(Node node, const Task& task) {
    node.child("Name").setText(task.row.Name);
    // Progress beyond the goal is cut off: 7 done of 5 shows as 5/5.
    node.child("Progress").setText(str(std::min(task.done, task.row.CondPara), "/", task.row.CondPara));
    showItemCells(node.child("Awards"), CommonUI::rewards(task.row.Award));
    node.child("Taken").setActive(task.taken);
    node.child("Btn_Take").setActive(task.isClaimable());
    node.child("Btn_Take").setText(phrase("AwardItem_Get"));
    node.child("Btn_Take").onPress([id = task.row.ID] { send(msg::U2GS_GainCoupleFightAchievement{id}); });
  }

  List<Task> tasks_;
};

}  // namespace

SCREEN(CoupleFightManager::CoupleFightTaskPanel, TaskPanel)

}  // namespace layer
