#pragma once
#include "features/guardians/GuardianManager.h"

// What only the sources of the guardians share.
namespace layer::GuardianManager {

// The ids of two guardians that players also get for recharging.
inline constexpr int64_t guardOfTotalRecharge = 1200000, guardOfDailyRecharge = 1200003;
inline constexpr int64_t functionOfAwakening = 365;

int64_t typeOf(int64_t id);
LookupResult<EquipGhostNewRow> row(int64_t id);

}  // namespace layer::GuardianManager
