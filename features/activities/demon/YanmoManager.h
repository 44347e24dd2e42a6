#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The trial of the flame demon.
namespace YanmoManager {

inline int64_t start_time() { return notBuilt(); }  // of its preparation
inline void OpenYanmoRankPanel() { notBuilt(); }

}  // namespace YanmoManager
