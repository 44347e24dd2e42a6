/*
 * Shows the average experience per minute over the whole fight so far, and hides the text while
 * that is zero. The value is worked out when the panel is enabled and again as further minute
 * marks are passed.
 */
#include "core/textAndNumbers.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Shows how much experience a minute of this fight gives. The number changes once a minute.
class EfficiencyPanel final : public PanelScript {
  Controls controls() override {
    return {{"Text", showsWhile([this] { return shown_ > 0; }), says([this] {
               return ScriptCallHost::phrase(
                   "AutoString_Text6", Markup::inGreen(ScriptCallHost::GetNumberString(shown_)));
             })}};
  }
  void enable() override {
    minute_ = 1;
    shown_ = perMinute();
  }
  void secondUpdate() override {
    // minute_ is the next mark to reach: 1 waits for 60 seconds, 2 for 120.
    if (BattleManager::TotalCountDown() < 60 * double(minute_)) return;
    ++minute_;
    shown_ = perMinute();
    redraw();
  }

  static int64_t perMinute() {
    const double seconds = BattleManager::TotalCountDown();
    // 300 experience in 90 seconds gives 300 / 90 * 60 = 200. The check avoids dividing by zero at
    // the start.
    return seconds > 0 ? math::floor(double(BattleManager::TotalGainExp()) / seconds * 60) : 0;
  }

  int64_t minute_ = 1, shown_ = 0;
};

}  // namespace

SCREEN(CommonNotice::ExpEfficiencyPanel, EfficiencyPanel)

}  // namespace layer
