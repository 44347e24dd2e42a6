/*
 * Shows the time to the end of a repeating period, with a bar that fills or empties; the time gone
 * is worked out from the clock at each reading instead of being counted.
 */
#include "core/timeText.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", live(says([this] {
           return ScriptCallHost::phrase("ExpCountDown_Next", timer::minutesSeconds(period_ - gone()));
         }))},
        {"Bar", live(filled([this] { return (empties_ ? period_ - gone() : gone()) / period_; }))},
    };
  }
  // With a period of 10 and 25.7 seconds since begun_, floor gives 25 and fmod 5, so 5 are left.
  double gone() const { return std::fmod(std::max(0.0, std::floor(timer::time() - begun_)), period_); }

  double period_ = 1, begun_ = 0;  // how long a period takes in seconds, and when the first one began
  bool empties_ = false;

 public:
  void Show(const CommonUI::ExpPeriod& period) {
    // At least one second, since gone() and the bar divide by it.
    period_ = std::max(1.0, period.seconds);
    begun_ = timer::time() - std::max(0.0, period.gone);
    empties_ = period.empties;
  }
};

}  // namespace

SCREEN(CommonUI::ExpCountDownPanel, Panel)

}  // namespace layer
