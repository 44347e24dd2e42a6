#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "core/notBuilt.h"

namespace BattleFieldManager {

inline bool initRedPoint() { return notBuilt(); }
// Its weekdays in the week of that day since servers merged, today's without one.
inline List<int64_t> GetOpenWeeks(std::optional<int64_t> /*mergedDay*/ = {}) { return notBuilt(); }

}  // namespace BattleFieldManager
