#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "shared/attributes/PropertyList.h"

namespace layer {
namespace msg {
struct BagItemRecord;
}

// God weapons. The server has no messages for them yet, so no player has one: these functions answer
// accordingly, and other features can already ask.
namespace GodWeaponManager {

inline PropertyList soulAttributes() { return {}; }
inline void setWornWeapon(int64_t /*weaponId*/) {}

inline bool isWeaponActive(int64_t /*id*/) { return false; }
// The player can activate a weapon with this item: it is for their
// career and not active yet, and they have enough of it.
inline bool canActivateWith(const msg::BagItemRecord&) { return false; }
inline int64_t activeWeaponStages() { return 0; }
inline int64_t soulLevel() { return 0; }

// A place for the skill of a weapon. m_weapon_id 0: the place is empty.
// opensAt: the level that opens it; 0: unknown.
struct SkillPlace {
  bool isOpen = false;
  int64_t m_weapon_id = 0, m_level = 0;
  int64_t skillType = 0, skillId = 0, skillLevel = 0;  // the skill that the weapon has at its level
  int64_t opensAt = 0;
  bool canOpen = false;
};
inline int64_t skillPlaces() { return 0; }
inline SkillPlace skillPlace(int64_t /*place*/) { return {}; }
inline int64_t soulModel() { return 0; }

// For now the item stays in the bag, and the bag's screen open.
inline void activateWith(const msg::BagItemRecord&, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {}

}  // namespace GodWeaponManager
}  // namespace layer
