#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Node.h"

// What many screens share.
namespace CommonUI {

void setNumber(Node text, double number);  // shortened from 100000 on

inline void ShowLevelUpPanel(int64_t /*level*/) { notBuilt(); }
inline void RefreshWhenMoneyChange() { notBuilt(); }
inline void RefreshWhenCoinChange() { notBuilt(); }

}  // namespace CommonUI
