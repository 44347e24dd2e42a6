#pragma once
#include <optional>
#include <utility>

#include "core/timer.h"

namespace layer {

// The wait for a match. How long it may take is a guess, which grows each time it turns out to be too low.
class MatchWait {
 public:
  explicit MatchWait(int64_t usual) : usual_(usual) {}
  void start() { since_ = timer::time(); }
  void end() { since_.reset(); }
  explicit operator bool() const { return since_.has_value(); }

  // For the screen's enable() and disable(). The wait goes on beneath what covers it, but nobody is matched who looks
  // at something else: true if that has ended it. A match that is granted while the player is away has to be refused.
  void shows() { isAway_ = false; }
  bool hides(bool isElsewhere) {
    isAway_ = isElsewhere;
    return isAway_ && std::exchange(since_, {});
  }
  bool isAway() const { return isAway_; }

  int64_t seconds() const { return passed() + 1; }  // with the one that runs
  int64_t guess() const { return usual_ * (1 + passed() / (usual_ + 1)); }

 private:
  int64_t passed() const { return since_ ? int64_t(timer::time() - *since_) : 0; }

  const int64_t usual_;
  std::optional<double> since_;
  bool isAway_ = false;
};

}  // namespace layer
