#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "core/notBuilt.h"

// The timed melee.
namespace QiLinManager {

inline List<int64_t> GetOpenWeeks(std::optional<int64_t> /*mergedDay*/ = {}) { return notBuilt(); }

}  // namespace QiLinManager
