#pragma once
#include <algorithm>
#include <cstdint>

#include "host/Callback.h"

namespace layer {

// How often something may be run today.
struct RunCounts {
  int64_t m_fightCount = 0, m_maxFightCount = 0;
  int64_t m_buyFightCountDay = 0;  // of these were bought

  int64_t left() const { return std::max<int64_t>(0, m_maxFightCount - m_fightCount); }
  void bought(int64_t times) { m_maxFightCount += times, m_buyFightCountDay += times; }
};

struct SuitTimeRow;
const SuitTimeRow& runLimits(int64_t dungeonId);  // an empty one when its runs aren't counted so

// Runs that may be merged: several of today's in one, with all their rewards. Each one beyond the first costs
// gold. The screens that ask for their number are handed the feature's own.
struct MergeableRuns {
  static constexpr int64_t fewest = 2;
  enum Merge { none, chosen, asked, agreed };  // by the player; the server was asked, and has agreed
  Merge merge = none;
  int64_t count = fewest;
  int64_t merged = 1;  // as the server knows it

  bool merges() const { return merge != none; }
  int64_t runsAtOnce() const { return merges() ? count : 1; }
  void resetMerging() { merge = none, count = fewest; }
  void entered() { resetMerging(), merged = 1; }
  void takeBack() {  // what was asked for: it stays as it was
    resetMerging();
    if (merged > 1) merge = agreed, count = merged;
    showMerging(merges());
  }

  virtual const RunCounts& counts() const = 0;
  virtual int64_t most() const { return counts().left(); }
  virtual int64_t mergePrice() const = 0;  // the gold for each further run
  // Whether merging is possible; the answer also comes later, after the player was asked.
  virtual bool canMerge(bool showTips, Callback<bool> answer = {}) = 0;
  virtual void buyMore() = 0;             // buys more runs
  virtual bool askToMerge() = 0;          // tells the server how many; false: not now
  virtual void showMerging(bool on) = 0;  // on the feature's own screen

 protected:
  ~MergeableRuns() = default;
};

}  // namespace layer
