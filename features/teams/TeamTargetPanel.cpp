/*
 * Lets the player pick a team target from a list sorted into tabs by class. Show() takes the
 * current choice and builds the tabs from TeamgoalData; switching a tab on calls showTargets(),
 * which fills targets_ for the rows. Tapping a row changes just asked_.now, and the caller hears
 * of it through asked_.chosen when Btn_Sure is pressed. Leaving by Btn_Quit therefore changes
 * nothing for the caller.
 */
#include "features/bosses/BossHuntManager.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// At most one of the two treasure dungeons is open at a time. The other one isn't offered as a target.
bool isFunctionUnlocked(int64_t functionId) {
  using namespace HoardManager;
  // The lock is tested first, so a locked treasure dungeon isn't offered even while it is the open
  // one.
  if (GuideManager::isLocked(functionId)) return false;
  if (functionId == dwarfGate.functionId) return whichIsOpen() == dwarf;
  if (functionId == elfGate.functionId) return whichIsOpen() == elf;
  return true;
}

// Classes of targets, each with a tab. The tabs of all other classes have the name of their function.
constexpr int64_t anyClass = 1, specialClass = 2;

// The choice of what the team sets out for.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("organize_team17")},
        {"Targets", rows([this] { return targets_.size(); }, &Panel::drawTarget)},
        {"Btn_Sure", label("确认"), press([this] {
           // A copy is taken before closing, so the call after Close() doesn't rest on the panel's
           // fields.
           const TargetChoice answer = asked_;
           Close();
           answer.chosen(answer.now);
         })},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }

  void drawTarget(Node row, int64_t index) {
    const Target target = targets_[index];
    row.child("Text_Name").setText(targetText(target));
    row.child("Text_Limit").setText(phrase("AutoExport1874", mostMembers(target)));
    // A target without a boss gets level 0, which leaves the text empty.
    const int64_t level = target.boss ? BossHuntManager::levelOfBoss(target.map, target.boss) : 0;
    row.child("Text_Level").setText(level > 0 ? phrase("grade", level) : "");
    row.child("Selected").setActive(target == asked_.now);
    // The target is captured by value, because showTargets() refills targets_ and an index could
    // then mean another target.
    row.onPress([this, target] {
      asked_.now = target;
      redraw();
    });
  }

  void showTargets(int64_t kind) {
    targets_.clear();
    // The tab for anyClass takes the rows of all classes. A row whose System is 0 belongs to no
    // function and needs no unlocking.
    for (const auto& goal : TeamgoalData.rows())
      if ((kind == anyClass || kind == goal.Classification) &&
          (!goal.System || isFunctionUnlocked(goal.System)))
        targets_.push_back({goal.CopyID, goal.BOSSID});
    redraw();
  }

  TargetChoice asked_;
  List<Target> targets_;
  TabStrip tabs_{*this, "Tabs", "Targets"};

 public:
  void Show(const TargetChoice& asked) {
    asked_ = asked;
    tabs_.clear();
    List<int64_t> kinds;
    for (const auto& goal : TeamgoalData.rows()) {
      const int64_t kind = goal.Classification;
      // A class gets one tab, in the order of its first usable row. Except for anyClass, that row
      // needs a function that is unlocked; a locked row is passed over, and a later row of the
      // same class can still bring the tab.
      if (contains(kinds, kind) ||
          (kind != anyClass && (!goal.System || GuideManager::isLocked(goal.System))))
        continue;
      kinds.push_back(kind);
      tabs_.addTab(
          {kind == anyClass       ? phrase("organize_team4")
           : kind == specialClass ? phrase("organize_team92")
                                  : OpenactionData.Get(goal.System).orEmpty().Name,
           [this, kind](bool on) {
             if (on) showTargets(kind);
           }});
    }
    // Tabs count from 1 and kinds from 0: if anyClass stands third, its index is 2 and tab 3 is
    // switched on.
    if (auto first = std::ranges::find(kinds, anyClass); first != kinds.end())
      tabs_.switchTo(first - kinds.begin() + 1);
  }
};

}  // namespace

SCREEN(TeamTargetPanel, Panel)

}  // namespace layer
