#pragma once
#include "host/Node.h"

namespace ScriptCallHost {

// A player's head with the level beside it.
Node SetHeadIconWithLevel(
    Node parent, int64_t headId, int64_t fateLevel, int64_t vipLevel, int64_t level, int64_t sex);

}  // namespace ScriptCallHost
