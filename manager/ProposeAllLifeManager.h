#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace ProposeAllLifeManager {

inline void SetLoveTaskStepChache(int64_t /*step*/) { notBuilt(); }  // 0 to 3: the last finished one
inline bool hadPanelOpened() { return notBuilt(); }                  // one of its screens shows

}  // namespace ProposeAllLifeManager
