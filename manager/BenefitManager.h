#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace BenefitManager {

// The switches that the server turns activities on and off with.
inline bool ActivityIsOpen(int64_t /*switchId*/) { return notBuilt(); }
inline void SetActivityOpenList(int64_t /*switchId*/, bool /*open*/) { notBuilt(); }

}  // namespace BenefitManager
