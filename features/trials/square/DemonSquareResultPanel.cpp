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
class SettlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Effect"},
        {"Title", says([this] { return phrase(told_.m_isWin ? "NewMiaoShuDesc16" : "NewMiaoShuDesc17"); }),
         greyWhile([this] { return !told_.m_isWin; })},
        {"Row1", showsWhile([this] { return usual() || !told_.firstLabel.empty(); })},
        {"Row1/Label", says([this] { return usual() ? phrase("DemonSquare_Desc59") : told_.firstLabel; })},
        {"Row1/Value", says([this] { return told_.firstValue; })},
        {"Row2", showsWhile([this] { return usual() || !told_.secondLabel.empty(); })},
        {"Row2/Label", says([this] { return usual() ? phrase("DemonSquare_Desc60") : told_.secondLabel; })},
        {"Row2/Value", says([this] { return told_.secondValue; })},
        {"Row2/Icon", itemIcon(&SettlePanel::icon)},
        {"Row3", showsWhile([this] { return usual() || !told_.thirdLabel.empty(); })},
        {"Row3/Label", says([this] { return usual() ? phrase("DemonSquare_Desc62") : told_.thirdLabel; })},
        {"Row3/Value", says(&SettlePanel::third)},
        {"Row3/Icon", itemIcon(&SettlePanel::icon)},
        {"Intimacy", says([this] { return usual() ? told_.m_intimacy : ""; })},
        {"Record", showsWhile([this] { return usual() && told_.m_maxExp; })},
        {"Text", says([this] { return usual() ? told_.m_des : ""; })},
        {"Btn_Close", label("DemonSquare_Desc63"), quits(&SettlePanel::leaveMap)},
        {"Btn_Again", label("DemonSquare_Desc64"), showsWhile([this] { return bool(told_.m_btn2CallBack); }),
         press([this] { go(told_.m_btn2CallBack); })},
        {"Btn_Next", label("DemonSquare_Desc65"), showsWhile([this] { return bool(told_.m_btn3CallBack); }),
         press([this] { go(told_.m_btn3CallBack); })},
        {"Countdown", showsWhile(&SettlePanel::closes),
         countsDown(
             "Task_optimization15", [this] { return closes() ? closesAt_ - timer::time() : 0; },
             Node::Timer::seconds, &SettlePanel::leaveMap)},
    };
  }
  void enable() override {
    if (told_.m_hideScene) covers_ = covering(scene(), Chains::battleInfoScreens);
  }
  void disable() override { covers_.end(); }
  void destroy() override { eventHub::emit(PopupManager::windowCloses); }

  bool closes() const { return told_.m_isAutoClose && !told_.m_waits; }
  bool usual() const { return told_.usualLabels; }
  int64_t icon() { return usual() ? CurrencyItem::experience : told_.m_itemId; }
  std::string third() {
    if (!usual() || told_.m_expMulti <= 1) return told_.thirdValue;
    std::string times = str(rounded(told_.m_expMulti, 2));
    if (times.ends_with(".0")) times.resize(times.size() - 2);
    return told_.thirdValue + phrase("DoubleActivityText1", times);
  }
  std::string effect() const {
    static constexpr std::string_view stars[] = {"One", "Two", "Three"};
    const int64_t star = told_.m_star.value_or(-1);
    if (!told_.m_isWin) return star >= 0 ? "Fx_UI_Challenge_Lose" : "Fx_UI_Challenge_Lose_Nostar";
    if (star < 1 || star > 3) return "Fx_UI_MainCity_Get";
    return str("Fx_UI_Challenge_win_", stars[star - 1], "Star");
  }

  void go(Callback<> where) {
    auto again = [told = told_]() mutable {
      told.m_waits = true;
      CommonNotice::openDemonSquareResult(told);
    };
    DemonSquareManager::currentRun().exits = true;
    Close();
    DungeonManager::goOn(where, again);
  }
  void leaveMap() {
    auto toSquare = [] { UIJumpManager::jumpTo(demonSquareJump); };
    DemonSquareManager::setOffersRuns(true);
    if (!told_.m_btn1CallBack) return go([=] { FeatureWays::leaveFor(toSquare); });
    FeatureWays::onceInCity(toSquare);
    go(told_.m_btn1CallBack);
  }

  CommonNotice::DemonSquareResult told_;
  double closesAt_ = 0;
  Node effect_;
  Subscription covers_;

 public:
  void Show(const CommonNotice::DemonSquareResult& told) {
    told_ = told;
    showsAgain([told = told_]() mutable {
      told.m_waits = false;
      CommonNotice::openDemonSquareResult(told);
    });
    enable();
    constexpr int64_t usualTime = 10;
    closesAt_ = timer::time() + double(ScriptCallHost::GetGlobalSetupParam("Emgc_tuichu", usualTime));
    if (effect_) effect_.destroy();
    effect_ = playOn(child("Effect"), "Prefabs/VFX/UI/" + effect());
    VFXManager::SetDepth(effect_, Chains::dungeonEndScreens);
  }
};

}  // namespace

SCREEN(CommonNotice::DemonSquareResultPanel, SettlePanel)

}  // namespace layer
