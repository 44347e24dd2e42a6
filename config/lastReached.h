#pragma once
#include <optional>

#include "config/columns.h"

namespace layer {

// Tables list steps: where each begins, and what it gives, such as a level and the tier of awards from there on. Nothing:
// the value is below the first.
inline std::optional<int64_t> lastReached(const List<List<int64_t>>& steps, int64_t value) {
  std::optional<int64_t> reached;
  for (const auto& [from, gives] : rowsOf<2>(steps))
    if (from <= value) reached = gives;
  return reached;
}

}  // namespace layer
