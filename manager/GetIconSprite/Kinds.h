/*
 * Sorts items into kinds by asking the host for their type, and where one type holds several
 * kinds, for their detailed type as well. Things that are opened or that raise something at once
 * are told by their use type instead, whatever their item type is. Nothing is stored here, so the
 * answers follow the item tables and, for IsSameCampe, the player's present career.
 */
#pragma once
#include "Config/ItemCodes.h"
#include "core/List.h"
#include "host/Items.h"
#include "manager/PlayerInfo.h"

// What kind of thing an item is.
namespace GetIconSprite {

inline bool isOfType(int64_t itemId, int64_t type) { return ScriptCallHost::GetItemType(itemId) == type; }
inline bool IsEquip(int64_t itemId) { return isOfType(itemId, ItemType::equipment); }
inline bool IsHolyEquip(int64_t itemId) {  // of the astrolabes
  // Detailed type 1 shares the item type but doesn't count as equipment here.
  return isOfType(itemId, ItemType::holyEquipment) && ScriptCallHost::GetItemDetailedType(itemId) != 1;
}
inline bool IsOldEquip(int64_t itemId) { return isOfType(itemId, ItemType::oldEquipment); }
inline bool IsHolyWingItem(int64_t itemId) { return isOfType(itemId, ItemType::holyWing); }
inline bool IsHolyVeinEquip(int64_t itemId) { return isOfType(itemId, ItemType::holyVein); }
inline bool IsAnYanEquip(int64_t itemId) { return isOfType(itemId, ItemType::darkFlame); }
inline bool IsDragonFireEquip(int64_t itemId) { return isOfType(itemId, ItemType::dragonFire); }
inline bool IsRelicSigilEquip(int64_t itemId) { return isOfType(itemId, ItemType::relicSigil); }
inline bool IsLordRing(int64_t itemId) { return isOfType(itemId, ItemType::lordRing); }
inline bool IsRune(int64_t itemId) {
  // Only detailed type 1 is a rune; other items of the rune type answer false.
  return isOfType(itemId, ItemType::rune) && ScriptCallHost::GetItemDetailedType(itemId) == 1;
}
inline bool IsSoul(int64_t itemId) {
  return isOfType(itemId, ItemType::soul) && ScriptCallHost::GetItemDetailedType(itemId) == 1;
}
inline bool IsPWMEquipId(int64_t itemId) {  // of pets, mounts and wings
  constexpr int64_t types[] = {ItemType::petEquipment, ItemType::mountEquipment, ItemType::wingEquipment};
  // One lookup is compared with three types, so a caller that needs to know which of them it is
  // must ask for the type itself.
  return contains(types, ScriptCallHost::GetItemType(itemId));
}
inline bool IsPackageItem(int64_t itemId) {  // something to open
  constexpr int64_t uses[] = {1, 4, 11, 53};
  return contains(uses, ScriptCallHost::GetItemUseType(itemId));
}
inline bool IsDeepHolyEquip(int64_t itemId) { return isOfType(itemId, ItemType::deepHoly); }

// A card that raises a pet, wing, mount, holy weapon or dragon god at once.
inline bool IsPWMHStarCard(int64_t itemId) {
  constexpr int64_t uses[] = {57, 58, 59, 63, 67};
  return contains(uses, ScriptCallHost::GetItemUseType(itemId));
}

inline bool IsSameCampe(int64_t itemId) {  // for the player's own career
  // Existence is checked first, so an unknown id answers false before its detailed type or the
  // career is read.
  return ScriptCallHost::ExistItem(itemId) &&
         ScriptCallHost::GetItemDetailedType3(itemId) == PlayerInfo::me().career;
}

}  // namespace GetIconSprite
