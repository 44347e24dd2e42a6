#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// What many screens share.
namespace CommonUI {

inline void ShowLevelUpPanel(int64_t /*level*/) { notBuilt(); }
inline void RefreshWhenMoneyChange() { notBuilt(); }
inline void RefreshWhenCoinChange() { notBuilt(); }

}  // namespace CommonUI
