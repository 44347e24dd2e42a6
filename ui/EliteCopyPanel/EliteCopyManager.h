#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

// The elite dungeons.
namespace EliteCopyManager {

inline bool CheckDungeonActive(int64_t /*dungeonId*/) { return notBuilt(); }
inline bool CheckDungeonPass(int64_t /*dungeonId*/) { return notBuilt(); }
inline std::string GetUnlockTips(int64_t /*dungeonId*/) { return notBuilt(); }

// The one that the next questions are about, and that its screen opens on.
inline void SetCurrIndexByDungeonID(int64_t /*dungeonId*/) { notBuilt(); }
inline int64_t GetRemainCount() { return notBuilt(); }  // runs left
inline int64_t GetResetCount() { return notBuilt(); }
inline int64_t GetMaxResetCount() { return notBuilt(); }
inline int64_t GetResetPrice() { return notBuilt(); }  // in bound gold
inline void RequestReset() { notBuilt(); }
inline void RefreshRemain(int64_t /*runs*/) { notBuilt(); }  // that were just swept

}  // namespace EliteCopyManager
