/*
 * Gives a random run its numbers, its notes and its fault reports. The constructor seeds both its
 * own source and the shared one in math, and names the run by kind and seed, so that a reported
 * fault tells which seed to run again.
 */
#pragma once
#include <iostream>
#include <random>

#include "core/seed.h"
#include "core/str.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "tools/walk/Copy.h"

namespace layer {

// Base of the random runs: numbers that depend on the seed alone, notes, and the report of faults.
class RandomRun {
 protected:
  RandomRun(std::string_view kind, uint32_t seed, bool tells)
      : seed_(seed), tells_(tells), way_(str(kind, " ", seed)), source_(seed) {
    walk::wayHere = way_;
    math::seed(seed);
  }
  // Gives 0 to limit - 1, so 5 gives 0 to 4. The limit must be at least 1, because 0 - 1 wraps to
  // the largest uint32_t.
  uint32_t randomBelow(size_t limit) {
    return std::uniform_int_distribution<uint32_t>(0, static_cast<uint32_t>(limit) - 1)(source_);
  }
  bool oneIn(size_t times) { return randomBelow(times) == 0; }

  void note(std::string_view what) const {
    if (tells_) std::cout << timer::timeToMinute() << " " << what << std::endl;
  }
  // Goes to walk::tellFinding even when notes are switched off.
  void fault(std::string_view kind, const std::string& what) const {
    note(str("FAULT: ", kind, " ", what));
    walk::tellFinding(kind, what, str(way_, " at ", timer::timeToMinute()));
  }

  const uint32_t seed_;

 private:
  const bool tells_;
  const std::string way_;
  std::mt19937 source_;
};

}  // namespace layer
