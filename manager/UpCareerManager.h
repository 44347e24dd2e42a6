#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace UpCareerManager {

inline int64_t UpCareerLv() { return notBuilt(); }  // 0 to 10

}  // namespace UpCareerManager
