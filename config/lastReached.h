#pragma once
#include <optional>

#include "config/columns.h"

namespace layer {

// For steps in a table, each with the value from which it holds and what it gives, such as (level, tier of
// rewards): what the last step gives that `value` has reached. Nothing: it is below the first.
inline std::optional<int64_t> lastReached(const List<List<int64_t>>& steps, int64_t value) {
  std::optional<int64_t> reached;
  for (const auto& [from, gives] : rowsOf<2>(steps))
    if (from <= value) reached = gives;
  return reached;
}

}  // namespace layer
