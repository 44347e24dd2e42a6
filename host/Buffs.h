#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "core/Function.h"

namespace layer {

struct Buff {
  int64_t m_buffId = 0;
  int64_t m_layoutNum = 0;   // how many times it is stacked
  int64_t m_lifeTime = 0;    // seconds left; below 0: unknown
  int64_t m_instanceID = 0;  // tells two buffs of the same kind apart
};

// Gives the buffs that a character has at the moment of the call.
using LiveBuffs = Function<std::vector<Buff>()>;

namespace LocalPlayer {

std::vector<Buff> buffs();  // those of the player's own figure

// Whether the player's own figure can take that buff. The player should be asked first if it is of little use
// now (asksFirst), or if it would replace another one.
enum class CanTake : int64_t { yes, asksFirst, yesToo, replaces, replacesToo };
CanTake CheckAdd(int64_t buffId);
std::optional<Buff> GetReplaceBuff(int64_t buffId);  // the buff that it would replace

}  // namespace LocalPlayer
}  // namespace layer
