#pragma once
#include <optional>

#include "core/List.h"

// Tables list levels with the band that begins there. Nothing: the first one begins higher.
inline std::optional<int64_t> bandOf(const List<List<int64_t>>& bands, int64_t level) {
  std::optional<int64_t> band;
  for (const auto& each : bands)
    if (each.size() > 1 && level >= each[0]) band = each[1];
  return band;
}
