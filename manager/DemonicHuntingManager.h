#pragma once
#include "core/notBuilt.h"
#include "manager/RunCounts.h"

// The bone yard, which towers defend.
namespace DemonicHuntingManager {

inline constexpr int64_t mapID = 2120001;
inline RunCounts& counts() { return notBuilt(); }

}  // namespace DemonicHuntingManager
