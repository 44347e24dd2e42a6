#pragma once
#include "host/Gems.h"

namespace layer::headless {

void setGem(int64_t type, int64_t quality, std::map<int64_t, int64_t> attributes);  // the same at every level

}  // namespace layer::headless
