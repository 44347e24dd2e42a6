/*
 * Draws the foldable box beside a fight, with a battle tab and a team tab. showsTeam_ decides
 * which of them is on, and the AI of the current map decides their labels and what a tap on the
 * team tab opens. The controls read the flags when they are drawn, so a change of tab or fold has
 * to be followed by redraw. On the flame demon's own map a timer also turns to the ranking.
 */
#include "config/MapAi.h"
#include "core/timer.h"
#include "features/activities/demon/FlameDemonGuide.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "features/activities/quiz/QuizManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/teams/TeamManager.h"
#include "features/trials/layers/ColdWindForestManager.h"
#include "features/trials/layers/SeaOfDemonsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// The guided first fight against the flame demon has a map of its own, but shows the same here.
int64_t currentMapAi() {
  return GuidedInspireManager::isHere() ? int64_t{MapAi::flameDemon} : DungeonManager::map().ai;
}

std::string battleLabel() {
  switch (currentMapAi()) {
    case MapAi::quiz: return phrase("XO房间");
    case MapAi::flameDemon: return phrase("炎魔试炼");
    case MapAi::seaOfDemons: return SeaOfDemonsManager::activityName();
    case MapAi::coldWindForest: return ColdWindForestManager::activityName();
    default: return phrase("排行");
  }
}
std::string teamLabel() {
  switch (currentMapAi()) {
    case MapAi::quiz: return phrase("积分排行");
    case MapAi::flameDemon: return phrase("伤害排名");
    case MapAi::coldWindForest: return phrase("AutoExport686");
    default: return phrase("队伍");
  }
}

// Stands beside a fight: one tab is for what the fight's feature puts there, one for the team or a ranking.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"openBtn", press(&Panel::toggleOpen)},
        {"panel/DetailPanel", showsWhile([this] { return open_ || folds_; })},
        {"panel/DetailPanel/Btn_Battle", says(battleLabel), onWhile([this] { return !showsTeam_; }),
         press([this] { setShowsTeam(false); })},
        {"panel/DetailPanel/Btn_Team", says(teamLabel), onWhile([this] { return showsTeam_; }),
         press(&Panel::tapTeam)},
        {"panel/DetailPanel/Panel/battlePanel", showsWhile([this] { return !showsTeam_; })},
        {"panel/DetailPanel/Panel/teamPanel", showsWhile([this] { return showsTeam_; })},
    };
  }

  // Turns to the ranking once the fight against the flame demon begins. As long as the server hasn't told
  // when that is, this does nothing, and runs again when it has.
  void awake() override { showTeamOnceFightBegins(); }
  void showTeamOnceFightBegins() {
    // Asks the map itself, not currentMapAi, so the guided fight doesn't turn by itself. A start
    // of 0 means not told yet.
    if (DungeonManager::map().ai != MapAi::flameDemon || !FlameDemonManager::fightBegins()) return;
    // Set only after both checks, so a call that comes too early doesn't use it up; later calls
    // start no second timer.
    if (std::exchange(knowsWhen_, true)) return;
    // With the start at 1000 and the time at 988 it waits 12 seconds; at 1003 the -3 becomes 0.
    after(std::max(0.0, FlameDemonManager::fightBegins() - timer::time()), [this] { setShowsTeam(true); });
  }
  void enable() override {
    on(FlameDemonManager::scheduled, &Panel::showTeamOnceFightBegins);
    on(FlameDemonGuide::unfolds, [this] {
      if (!open_) toggleOpen();
    });
  }

  // Otherwise only the end of the clip clears this, and a box hidden in mid-fold would keep its
  // details showing.
  void disable() override { folds_ = false; }

  void setShowsTeam(bool showsTeam) {
    showsTeam_ = showsTeam;
    redraw();
  }
  void tapTeam() {
    // Has to be read before setShowsTeam overwrites it: the first tap turns to the tab, a second
    // one opens the full screen.
    const bool again = showsTeam_;
    if (SOSManager::isAwayToHelp()) {
      setShowsTeam(false);
      return say("ZhanMengSOS_Text49");
    }
    if (currentMapAi() == MapAi::quiz) return QuizManager::openRanks();
    setShowsTeam(true);
    if (currentMapAi() == MapAi::flameDemon) {
      if (again && !GuidedInspireManager::isHere()) FlameDemonManager::FlameDemonRankPanel.Open();
    } else if (again) {
      TeamMainPanel.Open(TeamVisit());
    } else {
      refreshTeam();
    }
  }

  void refreshTeam() {
    // The team is put into its area at the first tap that gets here; later ones find hasTeam_ set.
    if (!std::exchange(hasTeam_, true)) showTeamIn(teamArea);
  }

  void toggleOpen() {
    eventHub::emit("ui_OnBattleLeftBtnClick", open_);
    // Closing gives open_ false and folds_ true, which keeps the details visible until the clip
    // ends. Opening gives true and false.
    folds_ = std::exchange(open_, !open_);
    redraw();
    child("openBtn").setScale({open_ ? 1.0 : -1.0, 1, 1});
    auto end = [this] {
      folds_ = false;
      redraw();
    };
    child("panel").play("taskTransAnim", whileHere(end), open_);  // the clip folds it
  }

  bool open_ = true, folds_ = false, showsTeam_ = false, hasTeam_ = false, knowsWhen_ = false;

 public:
  void Show(bool folded) {
    // Equal values mean that the wish and the state disagree: folded true while open_ is true
    // folds the box, folded true while open_ is false does nothing.
    if (folded == open_) toggleOpen();
  }
};

}  // namespace

SCREEN(MainMenuManager::BattleTeamPanel, Panel)

}  // namespace layer
