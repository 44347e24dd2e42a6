#pragma once
#include "config/ItemType.h"
#include "core/List.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "shared/growth/Growable.h"
#include "shared/player/Me.h"

// What kind of thing an item is: equipment, a rune, a mount and so on.
namespace layer::ItemDisplay {

inline bool isOfType(int64_t itemId, int64_t type) { return ScriptCallHost::GetItemType(itemId) == type; }
inline bool isEquip(int64_t itemId) { return isOfType(itemId, ItemType::equipment); }
inline bool isHolyEquip(int64_t itemId) {  // the equipment of astrolabes
  return isOfType(itemId, ItemType::holyEquipment) && ScriptCallHost::GetItemDetailedType(itemId) != 1;
}
inline bool isDragonFireEquip(int64_t itemId) { return isOfType(itemId, ItemType::dragonFire); }
inline bool isRune(int64_t itemId) {
  return isOfType(itemId, ItemType::rune) && ScriptCallHost::GetItemDetailedType(itemId) == 1;
}
inline bool isSoul(int64_t itemId) {
  return isOfType(itemId, ItemType::soul) && ScriptCallHost::GetItemDetailedType(itemId) == 1;
}
inline bool isCompanionEquipment(int64_t itemId) {  // the equipment of pets, mounts and wings
  constexpr int64_t types[] = {ItemType::petEquipment, ItemType::mountEquipment, ItemType::wingEquipment};
  return contains(types, ScriptCallHost::GetItemType(itemId));
}

// Heroes, mounts, wings and talismans are items, too. Some usable items also count as a hero or
// a mount: using them gives one.
inline constexpr int64_t forHero = 14, forCloak = 22, forMount = 24;  // detailed types of usable items
inline bool isUsedFor(int64_t itemId, int64_t detailedType) {
  return isOfType(itemId, ItemType::usable) && ScriptCallHost::GetItemDetailedType(itemId) == detailedType;
}
inline bool isHero(int64_t itemId) {
  return isOfType(itemId, ItemType::pet) ||
         (isUsedFor(itemId, forHero) && ItemData.Get(itemId)->UseParam4.empty());
}
inline bool isMount(int64_t itemId) {
  return isOfType(itemId, ItemType::mount) ||
         (isUsedFor(itemId, forMount) && ScriptCallHost::GetItemUseParam2(itemId) == 0);
}
inline bool isFragmentType(int64_t itemType) {
  constexpr int64_t types[] = {
      ItemType::petFragment, 6, 11, ItemType::fashionFragment, ItemType::mountFragment,
      ItemType::wingFragment};
  return contains(types, itemType);
}

inline bool isWing(int64_t itemId) { return isOfType(itemId, ItemType::wing); }
inline bool isTalisman(int64_t itemId) {  // talismans share their type with souls
  return isOfType(itemId, ItemType::soul);
}
inline bool growsByItself(int64_t itemId) {
  return isMount(itemId) || isHero(itemId) || isWing(itemId) || isTalisman(itemId);
}
// The server's records of items, without heroes, mounts, wings and talismans.
template <class Record>
List<Record> withoutGrowing(List<Record> items) {
  erase_if(items, [](const Record& item) {
    if constexpr (requires { item.m_itemID; }) return growsByItself(item.m_itemID);
    else return growsByItself(item.m_itemDataID);
  });
  return items;
}

// A card that gives, for example, a pet with some stars at once.
inline bool isStarCard(int64_t itemId) {
  return Growable::ofCard(ScriptCallHost::GetItemUseType(itemId)).cards != 0;
}

inline bool isForOwnCareer(int64_t itemId) {
  return ScriptCallHost::ExistItem(itemId) &&
         ScriptCallHost::GetItemDetailedType3(itemId) == PlayerInfo::me().career;
}

}  // namespace layer::ItemDisplay
