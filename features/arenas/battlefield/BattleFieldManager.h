#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace BattleFieldManager {

inline void init(Callback<> /*back*/ = {}, int64_t /*mapId*/ = 0) { notBuilt(); }
inline void lineUpEnter(int64_t /*mapId*/) { notBuilt(); }  // waits for a place; -1 is the ashura ground
inline void BattlefieldGuideResult() { notBuilt(); }        // the guided one is over

inline bool initRedPoint() { return notBuilt(); }
// Its weekdays in the week of that day since servers merged, today's without one.
inline List<int64_t> GetOpenWeeks(std::optional<int64_t> /*mergedDay*/ = {}) { return notBuilt(); }

}  // namespace BattleFieldManager
