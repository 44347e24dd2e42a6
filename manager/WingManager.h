#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/GrowthRecord.h"
#include "manager/PropertyList.h"

namespace WingManager {

inline bool ReturnIsHaveTheWingById(int64_t /*id*/) { return notBuilt(); }
inline void BattleWingChange(int64_t /*cfgId*/) { notBuilt(); }
inline void CheckHaveSkillCanOpenRedPoint() { notBuilt(); }
inline void CheckHaveForgenSkillCanOpenRedPoint() { notBuilt(); }
// What a bond stands for: a share, in 1/10000, of what all of one rarity add.
inline PropertyList GetJIbanAddAttribute(int64_t /*bondId*/, double /*value*/) { return notBuilt(); }
inline int64_t ReturnWingSoulLevel() { return notBuilt(); }
inline bool CheckHaveMedicineCanUse() { return notBuilt(); }
inline void RefreshAllWingLevelRedPointData() { notBuilt(); }
inline double ReturnWingAddBattleValue(const GrowthRecord&) { return notBuilt(); }

}  // namespace WingManager
