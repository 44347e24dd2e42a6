#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/AcquireManager.h"

// What makes the player stronger in this map, for a price.
namespace InspireManager {

struct Column {
  AcquireManager::RunPrice price = {};
  int64_t most = 0, buff = 0;
};
inline Column column(int64_t /*index*/) { return notBuilt(); }  // 1 left, 2 right
inline void SendBuyInspire(int64_t /*column*/, int64_t /*mergeCount*/, int64_t /*playerId*/ = 0) {
  notBuilt();
}
inline int64_t GetMergeCount() { return notBuilt(); }  // the runs that were merged into this one

}  // namespace InspireManager
