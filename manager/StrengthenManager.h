#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The hints at what would make the player stronger.
namespace StrengthenManager {

inline void CheckShowPushBtn(int64_t /*kind*/) { notBuilt(); }
inline bool IsShowing() { return notBuilt(); }    // its button
inline bool NeedShowBtn() { return notBuilt(); }  // anything would
inline void OpenMainPanel(bool /*show*/ = true) { notBuilt(); }
inline void SetShowArrow() { notBuilt(); }  // on each new map

}  // namespace StrengthenManager
