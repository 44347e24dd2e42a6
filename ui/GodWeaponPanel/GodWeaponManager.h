#pragma once
#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace GodWeaponManager {

inline PropertyList GetSoulAttrListOfK_V() { return notBuilt(); }
inline void SetWeaponAssembledState(int64_t /*weaponId*/) { notBuilt(); }

}  // namespace GodWeaponManager
