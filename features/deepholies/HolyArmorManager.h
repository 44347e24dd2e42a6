/*
 * Both values and the open check for stars are answered by notBuilt().
 */
#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace HolyArmorManager {

inline bool StarUpFuncIsOpen() { return notBuilt(); }
inline int64_t HolyArmorValue() { return notBuilt(); }
inline int64_t GetCurHolyArmorMaxValue() { return notBuilt(); }

}  // namespace HolyArmorManager
