#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace RechargerManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }
inline void openGetVipExpPanel(int64_t /*gain*/) { notBuilt(); }
// The VIP screen: leave before it opens, and back when the player has closed it.
inline void GoVipPanel(Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace RechargerManager
