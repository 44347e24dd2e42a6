#pragma once
#include "host/Gems.h"

namespace layer::headless {

// What GetGemBaseAttribute() answers for such a gem, at every level.
void setGem(int64_t type, int64_t quality, std::map<int64_t, int64_t> attributes);

}  // namespace layer::headless
