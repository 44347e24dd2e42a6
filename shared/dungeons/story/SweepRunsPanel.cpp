#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Asks how many runs of a dungeon to sweep, sweeps them one after the other, and lists what each gave.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] { return DungeonBaseNewData.Get(sweep_.dungeonId).orEmpty().DungeonName; })},
        {"Runs", copies(
                     "Runs/Run", [this] { return given_; }, &Panel::drawRun)},
        {"Btn_Sweep", label("Chongwu_NewDesc22"), showsWhile([this] { return !left_ && count_.isShown(); }),
         press([this] {
           left_ = count_.value();
           count_.turnOn(false);
           sweepNext();
         })},
        {"Tickets", costs([this] {
           const int64_t chosen = count_.isShown() ? count_.value() : 0;
           return costOfSweeping(sweep_.dungeonId, left_ > 0 ? left_ : chosen);
         })},
        {"Btn_Stop", label("ECSweepPanel_Stop"), showsWhile([this] { return left_ > 0; }),
         press([this] { endSweeps(); })},
    };
  }

  static void drawRun(Node row, const Gains& given, int64_t index) {
    row.child("Name").setText(ScriptCallHost::phrase("ECSweepPanel_Run", index + 1));
    showItemCells(row.child("Items"), given);
  }
  void sweepNext() {
    constexpr double pause = 0.5;  // seconds, in which the server tells what the run gave and cost
    const After after{
        whileHere([this] {
          given_.push_back(latestGains_);
          if (left_ > 0) --left_;
          if (left_ > 0) this->after(pause, [this] { sweepNext(); }, "next");
          else endSweeps();
        }),
        whileHere(&Panel::endSweeps)};
    if (left_ > 0 && !sweep_.send(after)) endSweeps();
    redraw();
  }
  void endSweeps() {
    left_ = 0;
    cancel("next");
    const int64_t most = sweep_.sweepCount - given_.size();
    count_.turnOn(most > 0);
    count_.init(most, 1, most);
    redraw();
  }

  CommonNotice::Sweep sweep_;
  List<Gains> given_;  // what each run gave
  Gains latestGains_;  // what the latest answer has told, ahead of the end of that run's request
  int64_t left_ = 0;   // runs that are still to be swept
  AmountPicker count_{*this, "Count", [this] { redraw(); }};

 public:
  void Show(const CommonNotice::Sweep& sweep) {
    sweep_ = sweep;
    given_.clear();
    keep(sweep.hear([this](const Gains& gave) { latestGains_ = gave; }));
    endSweeps();
  }
};

}  // namespace

SCREEN(CommonNotice::SweepRunsPanel, Panel)

}  // namespace layer
