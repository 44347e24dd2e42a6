#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Node.h"

namespace PromotionCenterManager {

inline void RequestAllActiveInfo() { notBuilt(); }

// While a kind of dungeon gives twice as much, a tag there says so and leads to the promotions.
inline void CheckTag(Node /*holder*/, int64_t /*kind*/, Callback<> /*leave*/, Callback<> /*back*/) {
  notBuilt();
}

}  // namespace PromotionCenterManager
