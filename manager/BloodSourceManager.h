/*
 * Gives other screens the red point of the bloodlines and a jump to their panel, by default with
 * type 1 and no way back.
 */
#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Bloodlines.
namespace BloodSourceManager {

inline bool ShowMainRedPoint() { return notBuilt(); }
inline void OpenMainPanel_Jump(int64_t /*type*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace BloodSourceManager
