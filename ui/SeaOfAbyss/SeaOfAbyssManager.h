#pragma once
#include "core/List.h"
#include "core/notBuilt.h"
#include "manager/AcquireManager.h"
#include "manager/RunCounts.h"

// The sea of the abyss, where ornaments are found.
namespace SeaOfAbyssManager {

inline bool IsSeaOfAbyssCompleted(int64_t /*dungeonId*/) { return notBuilt(); }
inline const List<msg::ExtendDungeon>& seaOfAbyssTable() {
  return notBuilt();
}  // those that were run, with their stars
inline RunCounts& counts() { return notBuilt(); }  // of all of them together

inline AcquireManager::RunPrice consumeData() { return notBuilt(); }  // of one further run

}  // namespace SeaOfAbyssManager
