#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/GrowthRecord.h"
#include "manager/PropertyList.h"

namespace PetManager {

inline bool ReturnIsHaveThePetById(int64_t /*id*/) { return notBuilt(); }
inline void BattlePetChange(int64_t /*cfgId*/) { notBuilt(); }
inline void CheckHaveSkillCanOpenRedPoint() { notBuilt(); }
// What a bond stands for: a share, in 1/10000, of what all of one rarity add.
inline PropertyList GetJIbanAddAttribute(int64_t /*bondId*/, double /*value*/) { return notBuilt(); }
inline int64_t ReturnPetSoulLevel() { return notBuilt(); }
inline bool CheckHaveMedicineCanUse() { return notBuilt(); }
inline void RefreshAllPetLevelRedPointData() { notBuilt(); }
inline double ReturnPetAddBattleValue(const GrowthRecord&) { return notBuilt(); }

}  // namespace PetManager
