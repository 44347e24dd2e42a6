/*
 * Finds a dungeon's row of run limits through the first entry of kind 3 in Consume, else gives an
 * empty row.
 */
#include "shared/buying/RunCounts.h"

#include "config/columns.h"
#include "schema/DungeonManager.h"

namespace layer {

const SuitTimeRow& runLimits(int64_t dungeonId) {
  constexpr int64_t runs = 3;
  for (const auto& [flag, kind, id] : rowsOf<3>(DungeonBaseNewData.Get(dungeonId).orEmpty().Consume))
    if (kind == runs) return SuitTimeData.Get(id).orEmpty();
  return LookupResult<SuitTimeRow>().orEmpty();
}

}  // namespace layer
