#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace GuideTask {

inline void finishByGuide(int64_t /*guideId*/) { notBuilt(); }

}  // namespace GuideTask
