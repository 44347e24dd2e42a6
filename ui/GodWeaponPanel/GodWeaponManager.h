#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/PropertyList.h"

namespace msg {
struct BagItemRecord;
}

namespace GodWeaponManager {

inline PropertyList GetSoulAttrListOfK_V() { return notBuilt(); }
inline void SetWeaponAssembledState(int64_t /*weaponId*/) { notBuilt(); }

inline bool WeaponIsActive(int64_t /*id*/) { return notBuilt(); }
// An item that activates a weapon of the player's career: it isn't active yet, and enough of them are there.
inline bool canActivateWith(const msg::BagItemRecord&) { return notBuilt(); }
inline int64_t GetActiveWeaponTotleStage() { return notBuilt(); }
inline int64_t GetWeaponSoulCurrLv() { return notBuilt(); }

// A place for a skill: whose it holds, 0 for nobody's. Closed ones open at a level; 0 when that isn't known.
struct SkillPlace {
  bool isOpen = false;
  int64_t m_weapon_id = 0, m_level = 0;
  int64_t skillType = 0, skillId = 0, skillLevel = 0;  // what that weapon has learnt by its level
  int64_t opensAt = 0;
  bool canOpen = false;
};
inline int64_t skillPlaces() { return notBuilt(); }
inline SkillPlace GetSkillOpensInfo(int64_t /*place*/) { return notBuilt(); }
inline int64_t GetWeaponSoulModelId() { return notBuilt(); }

inline void CheckActiveItemUse(const msg::BagItemRecord&, Callback<> /*leave*/ = {},
                               Callback<> /*back*/ = {}) {
  notBuilt();
}

}  // namespace GodWeaponManager
