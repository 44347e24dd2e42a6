/*
 * Shows the time left in a repeating period and a bar that fills or empties, counting the seconds
 * itself from the start that Show() sets.
 */
#include "core/timeText.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Screens.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] { return timer::timeS_MS(period_ - gone_); })},
        {"Bar", filled([this] { return (empties_ ? period_ - gone_ : gone_) / period_; })},
    };
  }
  void secondUpdate() override {
    // Wraps at the end: with a period of 10, 9 becomes 0 and the text starts again from 10.
    gone_ = std::fmod(gone_ + 1, period_);
    redraw();
  }

  double period_ = 1, gone_ = 0;
  bool empties_ = false;

 public:
  void Show(const CommonUI::ExpPeriod& period) {
    // At least one second, so neither fmod nor the bar divides by zero.
    period_ = std::max(1.0, period.seconds);
    gone_ = std::fmod(std::max(0.0, period.gone), period_);
    empties_ = period.empties;
  }
};

}  // namespace

SCREEN(CommonUI::ExpCountDown, Panel)
