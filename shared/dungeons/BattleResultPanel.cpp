#include "core/str.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/guides/FeatureWays.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// The end of a dungeon, an arena fight or a sweep: what it gave, and where to go from there. Whoever lost
// reads what would make them stronger.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase(result_.m_isWin ? "SettlePanel_Won" : "SettlePanel_Lost"); })},
        {"Stars", showsWhile([this] { return result_.m_starCount >= 0; }),
         says([this] { return str(result_.m_starCount, "/3"); })},
        {"AllStars", label("SettlePanel_AllStars"), showsWhile([this] { return result_.m_show3Star; })},
        {"First", label("SettlePanel_First"), showsWhile([this] { return result_.m_showFirstIcon; })},
        {"Text", says([this] { return result_.m_showText; })},
        {"Intimate", says([this] { return result_.m_intimateText; })},
        {"Gains", itemCells([this] { return result_.gains; })},
        {"Stronger", showsWhile([this] { return !result_.m_isWin; })},
        {"Btn_1", label("SettlePanel_Leave"), press([this] { go(result_.m_btn1CallBack); })},
        {"Btn_2", showsWhile([this] { return bool(result_.m_btn2CallBack); }),
         says([this] { return textOr(result_.m_btn2Text, "SettlePanel_Again"); }),
         press([this] { go(result_.m_btn2CallBack); })},
        {"Btn_3", showsWhile([this] { return bool(result_.m_btn3CallBack); }),
         says([this] { return textOr(result_.m_btn3Text, "SettlePanel_Next"); }),
         press([this] { go(result_.m_btn3CallBack); })},
        {"Countdown", showsWhile([this] { return secondsLeft_ > 0 && result_.m_autoCloseStr != ""; }),
         says(&Panel::countdown)},
    };
  }

  void enable() override {
    if (result_.m_hideScene) covers_ = covering(scene(), Chains::battleInfoScreens);
  }
  void disable() override { covers_.end(); }

  static std::string textOr(const std::string& text, std::string_view key) {
    return text.empty() ? phrase(key) : text;
  }
  std::string countdown() const {
    return ScriptCallHost::GetStringWithParams(
        result_.m_autoCloseStr.value_or(phrase("（{0}秒后自动退出）")), secondsLeft_);
  }
  void secondUpdate() override {
    if (secondsLeft_ <= 0) return;
    --secondsLeft_;
    redraw();
    if (secondsLeft_ == 0)
      go(result_.m_autoCloseBackFunc ? result_.m_autoCloseBackFunc : result_.m_btn1CallBack);
  }
  bool onEscKeyDown() override {
    go(result_.m_btn1CallBack);
    return true;
  }

  bool hasFought() const { return result_.m_dungeonID != 0; }  // here; a sweep names no dungeon
  Callback<> again() const {
    return [result = result_]() mutable {
      result.m_waits = true;
      CommonNotice::openBattleResult(result);
    };
  }
  void go(Callback<> where) {
    auto stays = again();
    if (!where && hasFought()) showsAgain({});
    Close();
    DungeonManager::goOn(where, stays);
  }

  CommonNotice::BattleResult result_;
  int64_t secondsLeft_ = 0;
  Subscription covers_;

 public:
  void Show(const CommonNotice::BattleResult& result) {
    result_ = result;
    if (hasFought())
      showsAgain([result = result_]() mutable {
        result.m_waits = false;
        CommonNotice::openBattleResult(result);
      });
    enable();
    constexpr int64_t usualTime = 10;
    secondsLeft_ = !result.m_isAutoClose || result.m_waits ? 0
                   : result.m_autoCloseTime                ? result.m_autoCloseTime
                                            : ScriptCallHost::GetGlobalSetupParam("LST_time", usualTime);
    if (!result.m_isWin) FeatureWays::addStrongerLinks(child("Stronger"), whileHere(&Panel::Close), again());
  }
};

}  // namespace

SCREEN(CommonNotice::BattleResultPanel, Panel)

}  // namespace layer
