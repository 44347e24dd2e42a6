#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Node.h"

namespace PromotionCenterManager {

inline void RequestAllActiveInfo() { notBuilt(); }

// The festival's battle that runs now.
inline void OpenTimeBattlePanel() { notBuilt(); }
inline int64_t GetTimedBattleActiveID() { return notBuilt(); }
inline int64_t GetTimedBattleTImes() { return notBuilt(); }  // entries left today

// While a kind of dungeon gives twice as much, a tag there says so and leads to the promotions.
inline void CheckTag(Node /*holder*/, int64_t /*kind*/, Callback<> /*leave*/, Callback<> /*back*/) {
  notBuilt();
}

}  // namespace PromotionCenterManager
