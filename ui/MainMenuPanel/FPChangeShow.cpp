/*
 * Shows a value and its gain, such as 150 and +30 after a change from 120, then hides itself.
 */
#include "manager/PlayerInfo/FPChangeShow.h"
#include "CommonClass/PanelScript.h"
#include "core/str.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Value", says([this] { return now_; })},
        {"Gain", says([this] { return str("+", now_ - before_); })},
    };
  }

  int64_t before_ = 0, now_ = 0;

 public:
  void Show(int64_t before, int64_t now) {
    before_ = before;
    now_ = now;
    // Drops the timer of an earlier Show, which would otherwise hide this one too soon.
    cancel("hide");
    after(2, &Panel::Hide, "hide");
  }
};

}  // namespace

SCREEN(PlayerInfo::FPChangeShow, Panel)
