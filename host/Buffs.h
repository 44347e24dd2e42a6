#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "core/Function.h"

namespace layer {

struct Buff {
  int64_t m_buffId = 0;
  int64_t m_layoutNum = 0;   // layers
  int64_t m_lifeTime = 0;    // seconds left; below 0 nobody knows
  int64_t m_instanceID = 0;  // tells two of a kind apart
};

// What a character carries, at each call as it is then.
using LiveBuffs = Function<std::vector<Buff>()>;

namespace LocalPlayer {

std::vector<Buff> buffs();  // that the player's own figure carries now

// Whether the player's own figure can take another one. The player should be asked first when it is of little
// use now, and when it would replace one.
enum class CanTake : int64_t { yes, asksFirst, yesToo, replaces, replacesToo };
CanTake CheckAdd(int64_t buffId);
std::optional<Buff> GetReplaceBuff(int64_t buffId);  // the one that it would replace

}  // namespace LocalPlayer
}  // namespace layer
