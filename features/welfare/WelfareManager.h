#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace WelfareManager {

inline void ShowRedPoint(int64_t /*kind*/) { notBuilt(); }
inline void CheckMainMenuRedPoint(int64_t /*kind*/) { notBuilt(); }

}  // namespace WelfareManager
