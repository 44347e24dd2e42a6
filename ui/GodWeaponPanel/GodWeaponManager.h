#pragma once
#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace GodWeaponManager {

inline PropertyList GetSoulAttrListOfK_V() { return notBuilt(); }

}  // namespace GodWeaponManager
