#pragma once
#include <algorithm>

#include "host/Items.h"
#include "manager/PlayerInfo.h"

// What kind of thing an item is.
namespace GetIconSprite {

inline bool isOfType(int64_t itemId, int64_t type) { return ScriptCallHost::GetItemType(itemId) == type; }
inline bool IsEquip(int64_t itemId) { return isOfType(itemId, 8); }
inline bool IsHolyEquip(int64_t itemId) {  // of the astrolabes
  return isOfType(itemId, 21) && ScriptCallHost::GetItemDetailedType(itemId) != 1;
}
inline bool IsOldEquip(int64_t itemId) { return isOfType(itemId, 50); }
inline bool IsHolyWingItem(int64_t itemId) { return isOfType(itemId, 51); }
inline bool IsHolyVeinEquip(int64_t itemId) { return isOfType(itemId, 54); }
inline bool IsAnYanEquip(int64_t itemId) { return isOfType(itemId, 55); }
inline bool IsDragonFireEquip(int64_t itemId) { return isOfType(itemId, 56); }
inline bool IsDeepHolyEquip(int64_t itemId) { return isOfType(itemId, 60); }

// A card that raises a pet, wing, mount, holy weapon or dragon god at once.
inline bool IsPWMHStarCard(int64_t itemId) {
  constexpr int64_t uses[] = {57, 58, 59, 63, 67};
  return std::ranges::count(uses, ScriptCallHost::GetItemUseType(itemId));
}

inline bool IsSameCampe(int64_t itemId) {  // for the player's own career
  return ScriptCallHost::ExistItem(itemId) &&
         ScriptCallHost::GetItemDetailedType3(itemId) == PlayerInfo::me().career;
}

}  // namespace GetIconSprite
