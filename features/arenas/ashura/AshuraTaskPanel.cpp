/*
 * Shows the ashura tasks in five tabs, one for each kind. Turning a tab on stores its kind in
 * kind_ and redraws, and the task list then calls shownTasks with that kind. Claims go out through
 * claim, and the reply is answered with a notice of what was gained.
 */
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/gains/GotItems.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace AshuraManager;
using ScriptCallHost::phrase;

namespace {

// Text keys are built from the kind, so kind 2 reads Ashura_Desc28. A new kind needs its phrase
// here and its tab name in awake.
List<TaskShown> shownTasks(int64_t kind) {
  List<TaskShown> all;
  for (const Task& task : tasks())
    if (task.kind == kind)
      all.push_back(
          {.state = task.state,
           .id = task.id,
           .text = phrase(str("Ashura_Desc", 26 + kind), task.target),
           .progress = taskProgress(task.progress, task.target, task.state != TaskShown::doing),
           .rewards = rewardOf(task.id)});
  sortReadyFirst(all);
  return all;
}

class TaskPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&TaskPanel::Close)},
        {"Title", label("XueSeDesc23")},
        {"Desc", label("XueSeDesc30")},
    };
  }
  void awake() override {
    constexpr int64_t kinds = 5;
    for (int64_t kind = 1; kind <= kinds; ++kind)
      tabs_.addTab(
          {.name = phrase(str("XueSeDesc", 23 + kind)),
           .turned =
               [this, kind](bool on) {
                 // Being turned off is ignored, or the tab just left could set its kind again.
                 if (on) choose(kind);
               },
           .redPoint = [kind] { return rewardWaits(kind); },
           .decorate = Prefabs::colourArenaTab});
    // The tabs have to exist before one of them is chosen, so this follows the loop.
    tabs_.switchTo(kind_);
    on(&TaskPanel::GS2U_AshuraAchieveFinish);
  }
  void enable() override { redrawsOn(changed); }
  void choose(int64_t kind) {
    kind_ = kind;
    redraw();
  }
  void GS2U_AshuraAchieveFinish(const msg::GS2U_AshuraAchieveFinish& reply) {
    // Shown only when the error code is 0; the reply's index serves as the task id for looking up
    // the rewards.
    if (!reply.m_errorCode) CommonNotice::showGained(rewardOf(reply.m_index));
  }

  int64_t kind_ = 1;
  TabStrip tabs_{*this, "Tabs", "Tasks/List"};
  TaskList tasks_{*this, "Tasks", [this] { return shownTasks(kind_); }, claim, {.claim = "XueSeDesc29"}};
};

}  // namespace

SCREEN(AshuraTaskPanel, TaskPanel)

}  // namespace layer
