#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The ladder of the king's duels.
namespace King1V1Manager {

inline int64_t King1V1State() { return notBuilt(); }  // 0 between the seasons

struct Season {
  int64_t m_seasonStartTime = 0;
};
inline const Season* GetBaseInfo() { return notBuilt(); }  // nothing until the server told of it

}  // namespace King1V1Manager
