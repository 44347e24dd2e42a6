#pragma once
#include <optional>

#include "config/columns.h"
#include "core/List.h"

// Tables list levels with the band that begins there. Nothing: the first one begins higher.
inline std::optional<int64_t> bandOf(const List<List<int64_t>>& bands, int64_t level) {
  std::optional<int64_t> band;
  for (const auto& [from, its] : rowsOf<2>(bands))
    if (level >= from) band = its;
  return band;
}
