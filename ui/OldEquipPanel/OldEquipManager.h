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
inline int64_t QHMaxLevel(int64_t /*line*/) { return notBuilt(); }  // how far its pieces can be strengthened

}  // namespace OldEquipManager
