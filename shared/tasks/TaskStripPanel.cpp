#include "core/ModuleState.h"
#include "screens/PanelScript.h"
#include "shared/guides/GuideTask.h"
#include "shared/tasks/drawTask.h"

namespace layer {
namespace {

struct Strip {
  bool unfolds = false;  // the player has unfolded it, and finds it so on the next map
};
AccountState<Strip> strip;

// The strip of tasks beside the main menu.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Open", label("TaskPanel_Open"), press(&Panel::foldOrUnfold)},
        {"Btn_Chapters", label("TaskPanel_Chapters"), press([] { TaskManager::openChapters(); }),
         redPoint(chaptersAreRed)},
        {"Tasks", showsWhile([this] { return unfolded_; })},
        {"Tasks/Task", hidden()},
        {"Tasks", copies("Tasks/Task", TaskManager::heldTasks, drawTask)},
    };
  }
  static bool chaptersAreRed() {
    return TaskManager::guildTasksAreRed() || TaskManager::hasPartReward() || TaskManager::hasBountyDraw();
  }

  void enable() override {
    redrawsOn(TaskManager::changed);
    on(GuideTask::storyShown, [this] { fold(false); });  // a guide shows the player a task
  }
  void lookAgain() override {  // on a new day the red dot may come back
    child("Btn_Chapters").setRedPoint(chaptersAreRed());
  }

  void foldOrUnfold() {
    fold(unfolded_);
    strip->unfolds = unfolded_;
  }
  void fold(bool folded) {
    unfolded_ = !folded;
    redraw();
  }

  bool unfolded_ = false;

 public:
  void Show(bool folded) { unfolded_ = !folded || strip->unfolds; }
};

}  // namespace

SCREEN(TaskManager::TaskStripPanel, Panel)

}  // namespace layer
