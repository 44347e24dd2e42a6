#pragma once
#include <cmath>

#include "core/timer.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "shared/screens/Effect.h"

namespace layer {

// Large numbers that count down the seconds before a fight or a wave: of five seconds the player sees four to
// one. They are a part of a screen, which has to tick them each second:
//
//   CountdownNumbers numbers_{*this, "Numbers"};
//   void secondUpdate() override { numbers_.tick(); }
class CountdownNumbers final : public Page, public VisitListener {
 public:
  CountdownNumbers(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }

  void start(int64_t seconds) {
    ends_ = timer::time() + double(seconds);
    first_ = seconds - 1;
    isTitled_ = false;
    effects_.end();
  }
  void tick() {
    if (ends_ == 0) return;
    ends_ = std::min(ends_, timer::time() + double(first_));  // the first number shows within a second
    const int64_t left = std::llround(ends_ - timer::time());
    constexpr std::string_view effect = "Prefabs/VFX/UI/Fx_ui_lczb_daojishi";
    constexpr int64_t behindAll = 90;  // a depth behind all screens that show during a fight
    if (!isTitled_) effects_.show(child("Title"), effect, behindAll);
    isTitled_ = left > 0;
    effects_.show(child("Number"), isTitled_ ? str(effect, '_', left) : "", behindAll);
    child("Number").setText(isTitled_ ? str(left) : "");
    if (!isTitled_) ends_ = 0;
  }

 private:
  void disable() override {
    child("Number").setText("");
    isTitled_ = false;
    effects_.end();
  }
  void gone() override { ends_ = 0; }  // while the screen is only hidden, the time goes on

  double ends_ = 0;
  int64_t first_ = 0;  // the first number that shows
  bool isTitled_ = false;
  Effects effects_;
};

}  // namespace layer
