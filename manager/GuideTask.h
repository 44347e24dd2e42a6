#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace GuideTask {

inline void finishByGuide(int64_t /*guideId*/) { notBuilt(); }
inline void GuideFromServer(int64_t /*guideId*/) { notBuilt(); }  // shows it if the server says so

}  // namespace GuideTask
