#include "shared/buying/RunCounts.h"

#include "schema/FBManager.h"

const SuitTimeRow& runLimits(int64_t dungeonId) {
  constexpr int64_t runs = 3;
  for (const auto& cost : DungeonBaseNewData.Get(dungeonId).orEmpty().Consume)
    if (cost.size() > 2 && cost[1] == runs) return SuitTimeData.Get(cost[2]).orEmpty();
  return Found<SuitTimeRow>().orEmpty();
}
