#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/GrowthRecord.h"
#include "manager/PropertyList.h"

namespace MountManagerNew {

inline void OpenMainPanel() { notBuilt(); }
inline bool ReturnIsHaveTheMountById(int64_t /*id*/) { return notBuilt(); }
inline void BattleMountChange(int64_t /*cfgId*/) { notBuilt(); }
inline void CheckHaveSkillCanOpenRedPoint() { notBuilt(); }
inline void CheckHaveForgenSkillCanOpenRedPoint() { notBuilt(); }
// What a bond stands for: a share, in 1/10000, of what all of one rarity add.
inline PropertyList GetJIbanAddAttribute(int64_t /*bondId*/, double /*value*/) { return notBuilt(); }
inline int64_t ReturnMountSoulLevel() { return notBuilt(); }
inline bool CheckHaveMedicineCanUse() { return notBuilt(); }
inline void RefreshAllMountLevelRedPointData() { notBuilt(); }
inline double ReturnMountAddBattleValue(const GrowthRecord&) { return notBuilt(); }

}  // namespace MountManagerNew
