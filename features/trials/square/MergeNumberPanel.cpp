/*
 * Lets the player choose how many runs to merge and sends the request. The choice lives in the
 * MergeableRuns object given to Show, not in the panel, so leaving without agreeing has to undo it
 * there. Buttons and number pad change it through choose, agreeToMerge has it checked and asks the
 * server, and the server's answer closes the panel unless the choice is still unconfirmed.
 */
#include "core/textAndNumbers.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/notices/say.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Asks how many of today's runs to merge into one.
class NumberPanel final : public PanelScript, public VisitListener, public QuickTapGuard {
  // The cost counts the runs beyond the first: 3 runs at a price of 20 cost 40.
  Controls controls() override {
    return {
        {"Text_Title", label("DemonSquare_Desc13")},
        {"Text_Runs", label("DemonSquare_Desc25")},
        {"Runs",
         says([this] { return str(runs_->counts().m_fightCount, "/", runs_->counts().m_maxFightCount); })},
        {"Btn_Add", label("MergeNumber_Buy"), press([this] { runs_->buyMore(); })},
        {"Text_Count", label("DemonSquare_Desc13")},
        {"Btn_Count", says([this] { return Markup::inGreen(runs_->count); }), press(&NumberPanel::typeCount),
         onlyCounts()},
        {"Btn_Less", press([this] { choose(runs_->count - 1); }), onlyCounts()},
        {"Btn_More", press([this] { choose(runs_->count + 1); }), onlyCounts()},
        {"Text_Cost", label("DemonSquare_Desc26")},
        {"Cost", says([this] { return math::product(runs_->mergePrice(), runs_->count - 1); })},
        {"Text_CostTip", label("DemonSquare_Desc27")},
        {"Tog_Tips", onWhile([this] { return tips_; }), toggles([this](bool on) {
           tips_ = on;
           redraw();
         })},
        {"Tips", label("DemonSquare_Desc30"), showsWhile([this] { return tips_; })},
        {"Btn_Cancel", label("DemonSquare_Desc6"), quits(&NumberPanel::cancel)},
        {"Btn_Sure", label("DemonSquare_Desc5"), press(&NumberPanel::agreeToMerge)},
    };
  }
  void awake() override { on(&NumberPanel::GS2U_mergeFightCountResult); }
  void enable() override { redrawsOn(runsChanged); }
  // Ending the subscription runs the callback set in Show, which takes back an unconfirmed choice.
  void gone() override { asks_.end(); }
  void cancelMerging() {
    runs_->resetMerging();
    runs_->showMerging(false);
  }
  void cancel() {  // takes the choice back, even if the server has been asked already
    // runs_ is null until Show has run.
    if (runs_) cancelMerging();
    Close();
  }

  // The result is at least fewest, even if fewer runs are left. std::clamp in choose needs this,
  // because its behaviour is undefined when the lower bound exceeds the upper one.
  int64_t most() const { return std::max(runs_->most(), MergeableRuns::fewest); }
  // A number out of range is answered with a message and then moved to the nearest limit: with a
  // limit of 5, typing 7 gives 5.
  void choose(int64_t count) {
    if (count > most()) say("DemonSquare_Desc29");
    else if (count < MergeableRuns::fewest) say("DemonSquare_Desc78");
    runs_->count = std::clamp(count, MergeableRuns::fewest, most());
    runs_->showMerging(runs_->merges());
    redraw();
  }
  void typeCount() { CommonNotice::openNumberPad(child("Btn_Count"), whileHere(&NumberPanel::choose)); }

  void agreeToMerge() {
    if (!runs_->merges()) runs_->merge = MergeableRuns::chosen;  // it was refused before
    // The request is sent from the callback, once the check has allowed it, and whileHere ties
    // that callback to this panel.
    runs_->canMergeOrSays(true, whileHere([this](bool may) {
                            if (may) runs_->askToMerge();
                          }));
  }
  void GS2U_mergeFightCountResult(const msg::GS2U_mergeFightCountResult&) {
    const bool chooses = runs_ && runs_->merge == MergeableRuns::chosen;
    if (!chooses) Close();  // else it answers that the last choice was taken back
  }

  MergeableRuns* runs_ = nullptr;
  bool tips_ = false;
  Subscription asks_;  // when it ends, a choice that the player hasn't confirmed is taken back

 public:
  // Starts from the largest number that can be merged, so the player lowers it if needed.
  void Show(MergeableRuns* runs) {
    runs_ = runs;
    tips_ = false;
    runs_->count = most();
    runs_->showMerging(runs_->merges());
    const auto ends = [this] {
      if (runs_->merge == MergeableRuns::chosen) cancelMerging();
    };
    // One subscription is enough for repeated calls of Show, since its callback reads runs_ when
    // it ends and so acts on the latest object.
    if (!asks_) asks_ = Subscription([ends] { guarded(ends); });
  }
};

}  // namespace

SCREEN(MergeNumberPanel, NumberPanel)

}  // namespace layer
