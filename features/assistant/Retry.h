#pragma once
#include <algorithm>

#include "core/timer.h"

namespace layer {

// When to try something again that came to nothing: after a first pause, which doubles with each further
// failure in a row, up to eight minutes.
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

  // For callers that ask each second as long as something is missing: true if they should try now. The pause
  // then grows, until nobody has asked for 5 seconds.
  bool beginTry() {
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
