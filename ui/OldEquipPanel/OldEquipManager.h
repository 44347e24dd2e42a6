#pragma once
#include <cstdint>
#include <optional>

#include "core/notBuilt.h"

namespace OldEquipManager {

// The quality that a piece of the older equipment line counts as.
inline std::optional<int64_t> RC(int64_t /*oldQuality*/) {
  notBuilt();
  return {};
}

}  // namespace OldEquipManager
