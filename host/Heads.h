#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer::ScriptCallHost {

// The engine's picture of a player's head, with their level on it.
struct LevelHead {
  int64_t headId = 0, fateLevel = 0, vip = 0, level = 0;
  int64_t sex = 2;  // 0: a man, 1: a woman, 2: unknown
};
Node SetHeadIconWithLevel(Node parent, const LevelHead& head);

}  // namespace layer::ScriptCallHost
