#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace MountManagerNew {

inline bool ReturnIsHaveTheMountById(int64_t /*id*/) { return notBuilt(); }

}  // namespace MountManagerNew
