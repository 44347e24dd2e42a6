#pragma once
#include "features/guardians/GuardManager.h"

// What only the sources of the guardians share.
namespace layer::GuardManager {

inline constexpr int64_t totalRecharge = 1200000,
                         dailyRecharge = 1200003;  // guardians that recharging brings
inline constexpr int64_t functionOfAwakening = 365;

int64_t typeOf(int64_t id);
Found<EquipGhostNewRow> row(int64_t id);

}  // namespace layer::GuardManager
