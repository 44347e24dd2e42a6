/*
 * Red point hooks of the growth fund, which do nothing but call notBuilt.
 */
#pragma once
#include "core/notBuilt.h"

namespace GrowthFundManager {

inline void ClearRedPoint() { notBuilt(); }
inline void UpdatePeopleAwardRedPoint() { notBuilt(); }
inline void UpdateAllFundTypeRedPoint() { notBuilt(); }

}  // namespace GrowthFundManager
