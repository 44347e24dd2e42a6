#pragma once
#include <cstdint>

#include "host/Node.h"

// Cells of heroes and mounts, filled and put under the parent. One that is there already changes.
namespace Prefabs {

Node addFullHero(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel);
Node addFullMount(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel);

}  // namespace Prefabs
