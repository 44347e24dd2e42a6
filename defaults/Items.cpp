/*
 * Answers questions about items and weapons from the config tables, keeping no state of its own.
 * The item getters pass a column to one shared lookup, while the weapon getters search tables with
 * other row types themselves. The functions are weak, so an engine can define its own in their
 * place.
 */
#include "host/Items.h"

#include "host/GodWeapons.h"
#include "schema/Host.h"

namespace layer {
namespace {

// One column of the item's row; 0 or "" if no table has the item.
template <class T>
T fact(int64_t itemId, T ItemRow::* column) {
  // The column's type decides T, and T() is what makes a missing row read as 0 or "". The value is
  // returned as a copy, so callers don't depend on the row.
  auto row = ItemData.Get(itemId);
  return row ? (*row).*column : T();
}

}  // namespace

namespace ScriptCallHost {

// Tells an unknown item from one whose column is really 0 or empty, which the getters below can't.
[[gnu::weak]] bool ExistItem(int64_t itemId) { return bool(ItemData.Get(itemId)); }
[[gnu::weak]] std::string GetItemName(int64_t itemId) { return fact(itemId, &ItemRow::Name); }
[[gnu::weak]] std::string GetItemSDesc(int64_t itemId) { return fact(itemId, &ItemRow::SDesc); }
[[gnu::weak]] std::string GetItemIconTexture(int64_t itemId) { return fact(itemId, &ItemRow::IconPath); }
[[gnu::weak]] int64_t GetItemPinzhi(int64_t itemId) { return fact(itemId, &ItemRow::Character); }
[[gnu::weak]] int64_t GetItemType(int64_t itemId) { return fact(itemId, &ItemRow::ItemType); }
[[gnu::weak]] int64_t GetItemDetailedType(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType); }
[[gnu::weak]] int64_t GetItemDetailedType2(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType2); }
[[gnu::weak]] int64_t GetItemDetailedType3(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType3); }
[[gnu::weak]] int64_t GetItemUseType(int64_t itemId) { return fact(itemId, &ItemRow::UseType); }
[[gnu::weak]] int64_t GetItemUseParam1(int64_t itemId) { return fact(itemId, &ItemRow::UseParam1); }
[[gnu::weak]] int64_t GetItemUseParam2(int64_t itemId) { return fact(itemId, &ItemRow::UseParam2); }
[[gnu::weak]] int64_t GetItemUseParam3(int64_t itemId) { return fact(itemId, &ItemRow::UseParam3); }
[[gnu::weak]] int64_t GetItemOrder(int64_t itemId) { return fact(itemId, &ItemRow::Order); }
[[gnu::weak]] int64_t GetItemBagType(int64_t itemId) { return fact(itemId, &ItemRow::BagType); }
[[gnu::weak]] int64_t GetItemMaxBuyLimit(int64_t itemId) { return fact(itemId, &ItemRow::MaxBuyLimit); }

// Rows are per weapon and star, so both go into the key. 0 means that this pair has no row.
[[gnu::weak]] int64_t GetWeaponStarMaxStar(int64_t weaponId, int64_t star) {
  auto row = WeaponStarData.Get(key(weaponId, star));
  return row ? row->MaxStar : 0;
}
[[gnu::weak]] int64_t GetWeaponLvMaxLv(int64_t weaponId) {
  auto row = WeaponLvData.Get(weaponId);
  return row ? row->MaxLv : 0;
}
[[gnu::weak]] int64_t GetGodWeaponRotate(int64_t weaponId) {
  auto row = GodWeaponData.Get(weaponId);
  return row ? row->Rotate : 0;
}

// The second argument is ignored: an item has one cinematic, whatever the caller passes there.
[[gnu::weak]] std::string CheckItemCinematic(int64_t itemId, int64_t) {
  auto row = ItemData.Get(itemId);
  return row ? row->Cinematic : "";
}

}  // namespace ScriptCallHost
}  // namespace layer
