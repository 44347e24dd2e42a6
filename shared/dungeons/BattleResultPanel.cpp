/*
 * Fills the result screen from one BattleResult and leads the player on when it closes. Show
 * stores the result, and the controls, the countdown and the covering of the battle screens read
 * that copy. The buttons, the Escape key and the countdown leave through closeAndGoOn, which hands
 * DungeonManager::goOn the next step and a way back, so that a refused map change brings the same
 * result up again without a countdown.
 */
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

// The result of a dungeon, an arena fight or a sweep: what the player has gained, and buttons that lead on.
// Whoever has lost also finds ways to become stronger.
class Panel final : public PanelScript {
  // A starCount of 0 still shows as 0/3; a negative one hides the stars. The second and third
  // buttons show only if the result brings a callback for them.
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase(result_.isWon ? "SettlePanel_Won" : "SettlePanel_Lost"); })},
        {"Stars", showsWhile([this] { return result_.starCount >= 0; }),
         says([this] { return str(result_.starCount, "/3"); })},
        {"AllStars", label("SettlePanel_AllStars"),
         showsWhile([this] { return result_.showsThreeStarReward; })},
        {"First", label("SettlePanel_First"), showsWhile([this] { return result_.showsFirstTime; })},
        {"Text", says([this] { return result_.text; })},
        {"Intimate", says([this] { return result_.intimacyText; })},
        {"Gains", itemCells([this] { return result_.gains; })},
        {"Stronger", showsWhile([this] { return !result_.isWon; })},
        {"Btn_1", label("SettlePanel_Leave"), press([this] { closeAndGoOn(result_.leave); })},
        {"Btn_2", showsWhile([this] { return bool(result_.pressSecond); }),
         says([this] { return textOr(result_.secondButtonText, "SettlePanel_Again"); }),
         press([this] { closeAndGoOn(result_.pressSecond); })},
        {"Btn_3", showsWhile([this] { return bool(result_.pressThird); }),
         says([this] { return textOr(result_.thirdButtonText, "SettlePanel_Next"); }),
         press([this] { closeAndGoOn(result_.pressThird); })},
        {"Countdown", showsWhile([this] { return secondsLeft_ > 0 && result_.closingText != ""; }),
         says(&Panel::countdown)},
    };
  }

  // Show calls this too, since hidesBattleScreens can be read only once result_ is filled.
  void enable() override {
    if (result_.hidesBattleScreens) covers_ = covering(scene(), Chains::battleInfoScreens);
  }
  void disable() override { covers_.end(); }

  static std::string textOr(const std::string& text, std::string_view key) {
    return text.empty() ? phrase(key) : text;
  }
  std::string countdown() const {
    return ScriptCallHost::GetStringWithParams(
        result_.closingText.value_or(phrase("（{0}秒后自动退出）")), secondsLeft_);
  }
  // With 3 seconds left, three calls count 2, 1, 0, and the third closes the panel. The check at
  // the top keeps a panel without a countdown open.
  void secondUpdate() override {
    if (secondsLeft_ <= 0) return;
    --secondsLeft_;
    redraw();
    if (secondsLeft_ == 0) closeAndGoOn(result_.closedByItself ? result_.closedByItself : result_.leave);
  }
  bool onEscKeyDown() override {
    closeAndGoOn(result_.leave);
    return true;
  }

  bool hasFought() const { return result_.dungeonId != 0; }  // on this map; a sweep names no dungeon
  Callback<> reopening() const {
    return [result = result_]() mutable {
      result.waits = true;
      CommonNotice::openBattleResult(result);
    };
  }
  // Callers pass members of result_, so `where` is a copy, and the way back copies the result
  // before Close: neither depends on the panel afterwards. If nothing leads on after a fight, what
  // showsAgain holds is replaced by an empty callback.
  void closeAndGoOn(Callback<> where) {
    auto stays = reopening();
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
    // Clears waits, so that a result shown again this way may count down afresh, unlike one from
    // reopening().
    if (hasFought())
      showsAgain([result = result_]() mutable {
        result.waits = false;
        CommonNotice::openBattleResult(result);
      });
    enable();
    constexpr int64_t usualTime = 10;
    // A result that waits has no countdown. Otherwise a closesAfter other than 0 wins over the
    // LST_time setting.
    secondsLeft_ = !result.closesByItself || result.waits ? 0
                   : result.closesAfter                   ? result.closesAfter
                                        : ScriptCallHost::GetGlobalSetupParam("LST_time", usualTime);
    if (!result.isWon)
      FeatureWays::addStrongerLinks(child("Stronger"), whileHere(&Panel::Close), reopening());
  }
};

}  // namespace

SCREEN(CommonNotice::BattleResultPanel, Panel)

}  // namespace layer
