#pragma once
#include <cstdint>

namespace layer::ScriptCallHost {

// What the tables say of a god weapon; 0 without a row.
int64_t GetWeaponStarMaxStar(int64_t weaponId, int64_t star);
int64_t GetWeaponLvMaxLv(int64_t weaponId);
int64_t GetGodWeaponRotate(int64_t weaponId);  // how far it turns in each frame, in hundredths of a degree

}  // namespace layer::ScriptCallHost
