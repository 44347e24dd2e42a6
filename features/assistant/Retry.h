#pragma once
#include <algorithm>

#include "core/timer.h"

namespace layer {

// What came to nothing is tried again a little later, and each further time in a row later, up to eight minutes.
class Retry {
 public:
  explicit Retry(double first) : first_(first), pause_(first) {}

  bool isDue() const { return timer::time() >= again_; }
  void failed() {
    constexpr double longest = 480;
    again_ = timer::time() + pause_;
    pause_ = std::min(2 * pause_, longest);
  }
  void succeeded() { *this = Retry(first_); }
  void waitFor(double seconds) { again_ = timer::time() + seconds; }

  // For who asks each second as long as something is missing: whether to do something about it now.
  bool mayTry() {
    constexpr double aMoment = 5;
    if (timer::time() > latest_ + aMoment) succeeded();
    latest_ = timer::time();
    if (!isDue()) return false;
    failed();
    return true;
  }

 private:
  double first_, pause_, again_ = 0, latest_ = 0;
};

}  // namespace layer
