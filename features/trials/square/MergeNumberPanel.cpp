#include "core/helper.h"
#include "schema/FBManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/CW.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/notices/say.h"
#include "shared/screens/SharedScreens.h"

namespace {

class MergePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text_Title", label("DemonSquare_Desc13")},
        {"Text_Runs", label("DemonSquare_Desc25")},
        {"Runs",
         says([this] { return str(runs_->counts().m_fightCount, "/", runs_->counts().m_maxFightCount); })},
        {"Btn_Add", press([this] { runs_->RequestAddRemainNum(); })},
        {"Text_Count", label("DemonSquare_Desc13")},
        {"Btn_Count", says([this] { return CW::WGreen(runs_->count); }), press(&MergePanel::type)},
        {"Btn_Less", press([this] { choose(runs_->count - 1); })},
        {"Btn_More", press([this] { choose(runs_->count + 1); })},
        {"Text_Cost", label("DemonSquare_Desc26")},
        {"Cost", says([this] { return math::product(runs_->mergerConsume(), runs_->count - 1); })},
        {"Text_CostTip", label("DemonSquare_Desc27")},
        {"Tog_Tips", onWhile([this] { return tips_; }), toggles([this](bool on) {
           tips_ = on;
           redraw();
         })},
        {"Tips", label("DemonSquare_Desc30"), showsWhile([this] { return tips_; })},
        {"Btn_Cancel", label("DemonSquare_Desc6"), press(&MergePanel::Close)},
        {"Btn_Sure", label("DemonSquare_Desc5"), press(&MergePanel::agree)},
    };
  }
  void enable() override {
    redrawsOn(runsChanged);
    on(&MergePanel::GS2U_mergeFightCountResult);
  }
  void disable() override {
    if (!isDetour()) asks_.end();
  }
  void takeBack() {
    if (agreed_) return;
    runs_->ResetMergeState();
    runs_->RefreshMergerTogOn(false);
  }

  int64_t most() const { return std::max(runs_->most(), MergedRuns::fewest); }
  void choose(int64_t count) {
    if (count > most()) say("DemonSquare_Desc29");
    else if (count < MergedRuns::fewest) say("DemonSquare_Desc78");
    runs_->count = std::clamp(count, MergedRuns::fewest, most());
    runs_->RefreshMergerTogOn(runs_->merges);
    redraw();
  }
  void type() { CommonNotice::ShowNumberPad(child("Btn_Count"), whileHere(&MergePanel::choose)); }

  void agree() {
    runs_->merges = true;
    runs_->CheckMerger(true, whileHere([this](bool may) {
                         if (!may) return;
                         if (runs_->RequestMerge()) agreed_ = true;
                       }));
  }
  void GS2U_mergeFightCountResult(const msg::GS2U_mergeFightCountResult&) {
    if (agreed_) Close();  // else it answers that the last choice was taken back
  }

  MergedRuns* runs_ = nullptr;
  bool tips_ = false, agreed_ = false;
  Subscription asks_;

 public:
  void Show(MergedRuns* runs) {
    runs_ = runs;
    tips_ = agreed_ = false;
    runs_->count = most();
    runs_->RefreshMergerTogOn(runs_->merges);
    if (!asks_) asks_ = Subscription([this] { guarded([this] { takeBack(); }); });
  }
};

}  // namespace

SCREEN(MergeNumberPanel, MergePanel)
