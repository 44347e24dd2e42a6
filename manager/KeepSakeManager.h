#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The rings that couples give each other, on three tabs.
namespace KeepSakeManager {

inline void DataAssortment() { notBuilt(); }  // the bag has changed: what can be done with them is found anew
inline bool IsHaveTheKeepSake(int64_t /*ringId*/) { return notBuilt(); }
inline bool mainMenuPanelRedPoint() { return notBuilt(); }
inline int64_t ResultRedPointByIndex() { return notBuilt(); }  // the first tab with a red dot, or 0

inline void OpenMainPanel(int64_t /*page*/ = 1, int64_t /*tab*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace KeepSakeManager
