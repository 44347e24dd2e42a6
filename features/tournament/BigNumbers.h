#pragma once
#include "screens/Page.h"
#include "shared/screens/Effect.h"

// Large numbers that count the seconds down before a fight or a wave, as a part of any screen, which ticks them:
//
//   BigNumbers numbers_{*this, "Numbers"};
//   void secondUpdate() override { if (numbers_.tick()) begin(); }
class BigNumbers final : public Page {
 public:
  BigNumbers(Page& owner, std::string_view path) : Page(owner, path) { turn(true); }

  void start(int64_t seconds) {
    left_ = seconds;
    isTitled_ = false;
    effects_.end();
  }
  bool tick() {  // true: they have just come to their end
    if (left_ <= 0) return false;
    constexpr std::string_view effect = "Prefabs/VFX/UI/Fx_ui_lczb_daojishi";
    constexpr int64_t behindAll = 90;  // that stands on the map
    if (!isTitled_) effects_.show(child("Title"), effect, behindAll);
    isTitled_ = --left_ > 0;
    effects_.show(child("Number"), isTitled_ ? str(effect, '_', left_) : "", behindAll);
    child("Number").setText(isTitled_ ? str(left_) : "");
    return !isTitled_;
  }
  int64_t left() const { return left_; }

 private:
  void disable() override {
    child("Number").setText("");
    left_ = 0;
    isTitled_ = false;
    effects_.end();
  }

  int64_t left_ = 0;
  bool isTitled_ = false;
  Effects effects_;
};
