#include <map>

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/growth/drawSkill.h"
#include "shared/models/Models.h"
#include "shared/player/Me.h"
#include "shared/screens/Effect.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/tasks/drawTask.h"

namespace layer {

using namespace CareerStageManager;
using ScriptCallHost::phrase;

namespace {

// Raises one gem of the next stage.
class GemPanel final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&GemPanel::Back)}}; }
  void awake() override {
    growth_.turnOn(true);
    on(changed, &GemPanel::follow);  // also while something covers it, or the player is on a detour
    on(promoted, &GemPanel::Close);
  }
  void follow() {  // up to the stage of crystals it closes after each step, later once the gem is full
    const Raise next = nextGem(gem_);
    const bool isDone = next.level > level_ && (nextStage() <= crystals || next.isFull());
    if (isDone || !contains(gems(), gem_)) return Close();
    redraw();
  }

  int64_t gem_ = 0, level_ = 0;  // the level that it had when the player came
  RaisePage growth_{
      *this,
      "Growth",
      {.button = "UpCareerPanel_Raise",
       .next = [this] { return nextGem(gem_); },
       .ask = [this] { raiseGem(gem_); },
       .adds = [this](int64_t level) { return attributes(gem_, level); }}};

 public:
  void Show(int64_t gem) {
    gem_ = gem;
    level_ = nextGem(gem).level;
    redraw();
  }
};
const Screen<int64_t> gemPanel{
    .path = "ui/UpCareerPanel/UpCareerPanelTipsPanel", .chain = CareerStagePanel.chain + 5, .layer = 2};
void openGem(int64_t gem) {
  const bool hasOwn = nextStage() == stones || nextStage() == fires;
  const std::string own = str("UpCareerTipsPanel", nextStage());
  (hasOwn ? gemPanel.named(own) : gemPanel).Open(gem);
}

// What the next stage of the player's career asks for: its tasks, and the gems to raise beside them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Name", says([] { return nameOfCareer(PlayerInfo::me().career, nextStage()); })},
        {"AllReached", label("UpCareerPanel_AllReached"), showsWhile([] { return !hasNext(); })},
        {"Preview", label("UpCareerPanel_Preview"),
         showsWhile([] { return hasNext() && !tasksAheadAreDone(); })},
        {"Tasks", copies("Task", &Panel::tasks, &Panel::drawTaskLine)},
        {"Gems", copies("Gem", &Panel::gemsHere, &Panel::drawGem)},
        {"Skills", copies(
                       "Skill", nextSkills,
                       [](Node cell, const StageSkill& next) {
                         drawSkill(cell.child("Cell"), next.skill);
                         cell.child("From").setText(nameOfCareer(PlayerInfo::me().career, next.stage));
                       })},
        {"Btn_Promote", press(promote), showsWhile([] { return hasNext() && tasksAheadAreDone(); }),
         enabledWhile(canPromote), redPoint(canPromote)},
        {"Btn_Promote/Text", label("UpCareerPanel_Promote")},
    };
  }
  static std::string partName(int64_t part) {
    switch (nextStage()) {
      case stones: return phrase(str("jiuzhuan_text", part));
      case fires: return phrase(str("shizhuan_text", part));
      default: return phrase(str("UpCareerPanel_Part", part));
    }
  }

  void awake() override {
    for (int64_t part = 1; part <= 3; ++part)
      tabs_.addTab(
          {.name = partName(part),
           .turned =
               [this, part](bool on) {
                 if (!on) return;
                 part_ = part;
                 if (tasksAheadAreDone()) visit(part);  // before that the player can only look at it
                 arrange();
               },
           .shows = [part] { return hasNext() && parts().size() > 1 && isOpen(part); },
           .redPoint = [part] { return isNew(part); }});
    on(promoted, &Panel::Back);
  }
  void enable() override {
    on(changed, &Panel::arrange);
    redrawsOn(itemChanged);
    redrawsOn(redPoints, TaskManager::changed);
    // In front of a stage's own picture the figure brings none.
    layer_ = openBackground() ? 1 : 0;
    CommonUI::openModelPanel(layer_, layer_ ? ModelPurpose::Monster_Main : ModelPurpose::Player_Main);
    figure_ = {};
    arrange();  // the stage or its gems may have changed while the screen was hidden
  }
  void disable() override {
    effects_.end();
    bursts_.end();
    CommonUI::closeModelPanel(layer_);
    closeBackground();
    refreshMainButton();
  }

  void arrange() {
    if (part_ > parts().size()) part_ = 1;  // the player has reached a stage with fewer parts
    showFigure();
    redraw();
  }
  void showFigure() {  // the boss of the current task, or else the player dressed as the next stage is
    const auto all = tasks();
    const auto open = std::ranges::find_if_not(all, isDone);
    const int64_t boss = open == all.end() ? 0 : bossOf(*open).model;
    if (figure_ == boss) return;
    figure_ = boss;
    const Node origin = child("ModelNode");
    if (boss) CommonUI::showPatternModel(layer_, {.what = {.configId = boss}, .origin = origin});
    else CommonUI::showPlayerModel(layer_, {.what = figureAt(nextStage()), .origin = origin});
  }

  List<int64_t> tasks() const {
    const auto all = parts();
    return hasNext() && part_ <= all.size() ? all[part_ - 1] : List<int64_t>();
  }
  void drawTaskLine(Node line, int64_t task) {
    drawTask(line, {.id = task, .m_progress = progress(task)});
    line.child("Boss").setText(bossOf(task).name);
    const bool begins = tasksAheadAreDone();  // before that, these tasks don't count yet
    line.child("Progress").setActive(begins && !isDone(task));
    line.child("Done").setActive(begins && isDone(task));
    line.child("Btn_Go").setActive(begins && !isDone(task));
    line.child("Btn_Go").setRedPoint(waits(task));
    line.child("Btn_Go").onPress(whileHere([=, this] {
      if (waits(task)) markBossSeen(task);
      if (!TaskManager::asksFirst(task)) Close();  // a player who is asked first, and declines, stays here
      HostTaskManager::DealTask(task);
    }));
  }

  List<int64_t> gemsHere() const { return hasNext() && part_ == partOfGems() ? gems() : List<int64_t>(); }
  void drawGem(Node cell, int64_t gem) {
    const Raise next = nextGem(gem);
    cell.child("Level").setText(str(next.level, "/", next.most));
    cell.setRedPoint(next.can());
    cell.onPress([gem] { openGem(gem); });
    effects_.keep(
        cell, effectPath(
                  gem, next.level > 0 ? CareerStageManager::Effect::lit : CareerStageManager::Effect::plain));
    int64_t& shown = levels_.try_emplace(gem, next.level).first->second;
    if (std::exchange(shown, next.level) < next.level)
      bursts_.show(cell, effectPath(gem, CareerStageManager::Effect::burst));
  }

  int64_t part_ = 1;
  int64_t layer_ = 0;                  // of the figure
  std::map<int64_t, int64_t> levels_;  // of the gems, as they were drawn last
  Effects effects_, bursts_;
  std::optional<int64_t> figure_;  // the model on show: that of a boss, or 0 for the player
  TabStrip tabs_{*this, "Parts"};

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    int64_t part = parts().size();  // the last open part that the player has already visited
    while (part > 1 && (!isOpen(part) || isNew(part))) --part;
    if (parts().size() > 1) tabs_.switchTo(part);
    else arrange();
  }
};

}  // namespace

SCREEN(CareerStagePanel, Panel)
SCREEN(gemPanel, GemPanel)

}  // namespace layer
