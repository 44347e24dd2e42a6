#pragma once
#include <optional>
#include <utility>

#include "core/timer.h"

namespace layer {

// The wait for a match, in seconds. How long it may take is a guess, which grows when it proves too low.
class MatchWait {
 public:
  explicit MatchWait(int64_t usual) : usual_(usual) {}
  void start() { since_ = timer::time(); }
  void end() { since_.reset(); }
  explicit operator bool() const { return since_.has_value(); }

  // The screen calls shows() in enable() and hides() in disable(). Beneath another screen the wait goes on,
  // but it ends once the player goes elsewhere: hides() then returns true. A match that is granted while
  // isAway() has to be refused.
  void noteShown() { isAway_ = false; }
  bool noteHidden(bool isElsewhere) {
    isAway_ = isElsewhere;
    return isAway_ && std::exchange(since_, {});
  }
  bool isAway() const { return isAway_; }

  int64_t seconds() const { return passed() + 1; }  // the current one included
  int64_t guess() const { return usual_ * (1 + passed() / (usual_ + 1)); }

 private:
  int64_t passed() const { return since_ ? int64_t(timer::time() - *since_) : 0; }

  const int64_t usual_;
  std::optional<double> since_;
  bool isAway_ = false;
};

}  // namespace layer
