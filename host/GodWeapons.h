#pragma once
#include <cstdint>

namespace layer::ScriptCallHost {

// What the tables say about a god weapon; 0 if they don't have it.
int64_t GetWeaponStarMaxStar(int64_t weaponId, int64_t star);
int64_t GetWeaponLvMaxLv(int64_t weaponId);
int64_t GetGodWeaponRotate(int64_t weaponId);  // hundredths of a degree that its model turns in each frame

}  // namespace layer::ScriptCallHost
