/*
 * Presents the outcome of a run and sends the player on from there. Show stores the result,
 * registers a way to show it again, then starts the effect and sets the closing time; the controls
 * read what they display from that stored result. The three buttons and the countdown end in
 * leaveTo, which closes the screen and gives DungeonManager::goOn both the destination and a
 * callback that reopens the result. A result reopened by that callback is marked as waiting, so it
 * has no countdown.
 */
#include "core/eventHub.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/guides/FeatureWays.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/Effect.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

constexpr int64_t demonSquareJump = 95;

// How a run ended, in three lines, and where to go from there.
class ResultPanel final : public PanelScript {
  // The rows work in two modes. With the usual labels the three rows show with fixed phrases, even
  // if a value is empty. Without them a row shows if the result brings its own label for it, and
  // the intimacy, record and description controls stay blank or hidden.
  Controls controls() override {
    return {
        {"Effect"},
        {"Title", says([this] { return phrase(result_.isWon ? "NewMiaoShuDesc16" : "NewMiaoShuDesc17"); }),
         greyWhile([this] { return !result_.isWon; })},
        {"Row1", showsWhile([this] { return hasUsualLabels() || !result_.firstLabel.empty(); })},
        {"Row1/Label",
         says([this] { return hasUsualLabels() ? phrase("DemonSquare_Desc59") : result_.firstLabel; })},
        {"Row1/Value", says([this] { return result_.firstValue; })},
        {"Row2", showsWhile([this] { return hasUsualLabels() || !result_.secondLabel.empty(); })},
        {"Row2/Label",
         says([this] { return hasUsualLabels() ? phrase("DemonSquare_Desc60") : result_.secondLabel; })},
        {"Row2/Value", says([this] { return result_.secondValue; })},
        {"Row2/Icon", itemIcon(&ResultPanel::iconItem)},
        {"Row3", showsWhile([this] { return hasUsualLabels() || !result_.thirdLabel.empty(); })},
        {"Row3/Label",
         says([this] { return hasUsualLabels() ? phrase("DemonSquare_Desc62") : result_.thirdLabel; })},
        {"Row3/Value", says(&ResultPanel::thirdText)},
        {"Row3/Icon", itemIcon(&ResultPanel::iconItem)},
        {"Intimacy", says([this] { return hasUsualLabels() ? result_.intimacyText : ""; })},
        {"Record", showsWhile([this] { return hasUsualLabels() && result_.isRecord; })},
        {"Text", says([this] { return hasUsualLabels() ? result_.description : ""; })},
        {"Btn_Close", label("DemonSquare_Desc63"), quits(&ResultPanel::leaveMap)},
        {"Btn_Again", label("DemonSquare_Desc64"), showsWhile([this] { return bool(result_.again); }),
         press([this] { leaveTo(result_.again); })},
        {"Btn_Next", label("DemonSquare_Desc65"), showsWhile([this] { return bool(result_.goOn); }),
         press([this] { leaveTo(result_.goOn); })},
        {"Countdown", showsWhile(&ResultPanel::closesByItself),
         countsDown(
             "Task_optimization15", [this] { return closesByItself() ? closesAt_ - timer::time() : 0; },
             Node::Timer::seconds, &ResultPanel::leaveMap)},
    };
  }
  void enable() override {
    if (result_.hidesBattleScreens) covers_ = covering(scene(), Chains::battleInfoScreens);
  }
  void disable() override { covers_.end(); }
  void destroy() override { eventHub::emit(PopupManager::windowCloses); }

  bool closesByItself() const { return result_.closesByItself && !result_.waits; }
  bool hasUsualLabels() const { return result_.usualLabels; }
  // Rows 2 and 3 share this icon.
  int64_t iconItem() { return hasUsualLabels() ? CurrencyItem::experience : result_.itemId; }
  // The factor is added to the text only with the usual labels and above 1. A factor that prints
  // as 2.0 is cut to 2, while 1.5 stays as it is.
  std::string thirdText() {
    if (!hasUsualLabels() || result_.expFactor <= 1) return result_.thirdValue;
    std::string times = str(rounded(result_.expFactor, 2));
    if (times.ends_with(".0")) times.resize(times.size() - 2);
    return result_.thirdValue + phrase("DoubleActivityText1", times);
  }
  // A missing star count becomes -1, which tells a loss without stars from a loss with 0 of them.
  // A victory with 2 stars gives Fx_UI_Challenge_win_TwoStar. The range check comes before the
  // array is read, so a victory with 0, 4 or no stars takes the general effect.
  std::string effectName() const {
    static constexpr std::string_view stars[] = {"One", "Two", "Three"};
    const int64_t star = result_.stars.value_or(-1);
    if (!result_.isWon) return star >= 0 ? "Fx_UI_Challenge_Lose" : "Fx_UI_Challenge_Lose_Nostar";
    if (star < 1 || star > 3) return "Fx_UI_MainCity_Get";
    return str("Fx_UI_Challenge_win_", stars[star - 1], "Star");
  }

  // The destination is taken by value because callers pass members of result_ and it is used after
  // Close. The reopening callback holds its own copy of the result for the same reason.
  void leaveTo(Callback<> where) {
    auto again = [result = result_]() mutable {
      result.waits = true;
      CommonNotice::openDemonSquareResult(result);
    };
    DemonSquareManager::currentRun().isLeaving = true;
    Close();
    DungeonManager::goOn(where, again);
  }
  // If the result has no close callback, leaveFor does the leaving and carries the jump. If it has
  // one, the jump is planned for the city first and the result's own callback does the leaving.
  void leaveMap() {
    auto toSquare = [] { UIJumpManager::jumpTo(demonSquareJump); };
    DemonSquareManager::setOffersRuns(true);
    if (!result_.close) return leaveTo([=] { FeatureWays::leaveFor(toSquare); });
    FeatureWays::planForCity(toSquare);
    leaveTo(result_.close);
  }

  CommonNotice::DemonSquareResult result_;
  double closesAt_ = 0;
  Node effect_;
  Subscription covers_;

 public:
  void Show(const CommonNotice::DemonSquareResult& result) {
    result_ = result;
    // Unlike the copy in leaveTo, this one clears waits, so a result shown again this way may
    // count down and close by itself.
    showsAgain([result = result_]() mutable {
      result.waits = false;
      CommonNotice::openDemonSquareResult(result);
    });
    // enable reads result_, so it is run again now that the new result is stored. An earlier run
    // would have seen the previous or default value of hidesBattleScreens.
    enable();
    constexpr int64_t usualTime = 10;
    // This is a point in time, not a duration: shown at 100 with a setting of 10, the panel closes
    // at 110.
    closesAt_ = timer::time() + double(ScriptCallHost::GetGlobalSetupParam("Emgc_tuichu", usualTime));
    // Show can run again on the same panel, and without this the old effect would stay beneath the
    // new one.
    if (effect_) effect_.destroy();
    effect_ = playOn(child("Effect"), "Prefabs/VFX/UI/" + effectName());
    VFXManager::SetDepth(effect_, Chains::dungeonEndScreens);
    VFXManager::SetDepth(child("Title"), Chains::dungeonEndScreens + 1);  // it stands over the effect
  }
};

}  // namespace

SCREEN(CommonNotice::DemonSquareResultPanel, ResultPanel)

}  // namespace layer
