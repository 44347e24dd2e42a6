#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace RechargerManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }
inline void openGetVipExpPanel(int64_t /*gain*/) { notBuilt(); }
// The VIP screen: leave before it opens, and back when the player has closed it.
inline void GoVipPanel(Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

inline int64_t GetPlatformID() { return notBuilt(); }                    // where the player pays
inline int64_t MoneyToYuanbao(int64_t /*money*/) { return notBuilt(); }  // the diamonds that it buys

}  // namespace RechargerManager
