#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "shared/attributes/PropertyList.h"

namespace layer {
namespace msg {
struct BagItemRecord;
}

// God weapons. No server tells of them yet, so nobody owns one, and whoever asks hears just that.
namespace GodWeaponManager {

inline PropertyList soulAttributes() { return {}; }
inline void setWornWeapon(int64_t /*weaponId*/) {}

inline bool isWeaponActive(int64_t /*id*/) { return false; }
// An item that activates a weapon of the player's career: it isn't active yet, and enough of them are there.
inline bool canActivateWith(const msg::BagItemRecord&) { return false; }
inline int64_t activeWeaponStages() { return 0; }
inline int64_t soulLevel() { return 0; }

// A place for a skill: whose it holds, 0 for nobody's. Closed ones open at a level; 0 when that isn't known.
struct SkillPlace {
  bool isOpen = false;
  int64_t m_weapon_id = 0, m_level = 0;
  int64_t skillType = 0, skillId = 0, skillLevel = 0;  // what that weapon has learnt by its level
  int64_t opensAt = 0;
  bool canOpen = false;
};
inline int64_t skillPlaces() { return 0; }
inline SkillPlace skillPlace(int64_t /*place*/) { return {}; }
inline int64_t soulModel() { return 0; }

// The item stays in the bag, and the bag open.
inline void activateWith(const msg::BagItemRecord&, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {}

}  // namespace GodWeaponManager
}  // namespace layer
