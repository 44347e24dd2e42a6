#pragma once
#include "core/List.h"
#include "core/notBuilt.h"
#include "manager/RunCounts.h"
#include "schema/AcquireManager.h"

// The secret dungeons.
namespace SecretCopyManager {

inline bool IsSecretCopyCompleted(int64_t /*dungeonId*/) { return notBuilt(); }
inline const List<msg::ExtendDungeon>& secretCopyTable() {
  return notBuilt();
}  // those that were run, with their stars
inline RunCounts& counts() { return notBuilt(); }  // of all of them together

}  // namespace SecretCopyManager
