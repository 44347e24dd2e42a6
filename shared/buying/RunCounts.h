#pragma once
#include <algorithm>
#include <cstdint>

#include "host/Callback.h"

namespace layer {

// Today's runs of something: those that are made, all that the player has today, and
// how many of these were bought.
struct RunCounts {
  int64_t m_fightCount = 0, m_maxFightCount = 0;
  int64_t m_buyFightCountDay = 0;

  int64_t left() const { return std::max<int64_t>(0, m_maxFightCount - m_fightCount); }
  void addBought(int64_t times) { m_maxFightCount += times, m_buyFightCountDay += times; }
};

struct SuitTimeRow;
// The row that names the VIP functions for a dungeon's runs; an empty one for dungeons without such limits.
const SuitTimeRow& runLimits(int64_t dungeonId);

// Runs that can be merged: the player makes several of today's runs at once, and gets the rewards of all.
// Each run beyond the first costs bound diamonds. Features derive from this, and hand theirs to the
// screens that ask for the number.
struct MergeableRuns {
  static constexpr int64_t fewest = 2;
  enum Merge { none, chosen, asked, agreed };  // the player has chosen it; the server is asked; it has agreed
  Merge merge = none;
  int64_t count = fewest;  // how many runs the player wants to merge
  int64_t merged = 1;      // how many the server has merged

  bool merges() const { return merge != none; }
  int64_t runsAtOnce() const { return merges() ? count : 1; }
  void resetMerging() { merge = none, count = fewest; }
  void resetOnEntry() { resetMerging(), merged = 1; }
  void takeBack() {  // the server has refused: goes back to the number that it has merged
    resetMerging();
    if (merged > 1) merge = agreed, count = merged;
    showMerging(merges());
  }

  virtual const RunCounts& counts() const = 0;
  virtual int64_t most() const { return counts().left(); }
  virtual int64_t mergePrice() const = 0;  // bound diamonds for each run beyond the first
  // Whether the runs can be merged now; with showTips the player reads why not. `answer` is called with the
  // same, or later with what the player has answered to a question about the price.
  virtual bool canMergeOrSays(bool showTips, Callback<bool> answer = {}) = 0;
  bool canMerge() { return canMergeOrSays(false); }
  virtual void buyMore() = 0;             // offers more runs
  virtual bool askToMerge() = 0;          // tells the server how many to merge; false: it can't be asked now
  virtual void showMerging(bool on) = 0;  // renews the feature's own screen

 protected:
  ~MergeableRuns() = default;
};

}  // namespace layer
