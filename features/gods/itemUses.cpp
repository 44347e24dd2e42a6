/*
 * Ties items in the bag to the gods: cards and weapons go to DragonGodManager, single-use items
 * are used up on the spot, and items for growing a god lead to the screen where they are spent.
 * The objects are built at program start, and each names the items it answers for.
 */
#include "features/gods/DragonGodManager.h"
#include "screens/leaveForGood.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/bag/ItemUse.h"
#include "shared/items/UseItemJump.h"
#include "shared/notices/say.h"

namespace layer {

// What happens when the player uses an item of the dragon gods from their bag.
namespace {

using Used = ItemUse::Used;

const ItemUse activationCards{{.useTypes = {40, 41}, .use = [](const Used& card) {
                                 DragonGodManager::useActivationCard(card.stack, card.leave);
                               }}};
const ItemUse activationItems{{.useTypes = {42}, .use = [](const Used& item) {
                                 ItemBags::useStack(item.stack.m_id, 1);
                                 leaveForGood(item.leave);
                               }}};
const ItemUse weaponsOfGods{{.useTypes = {73}, .use = [](const Used& weapon) {
                               DragonGodManager::useWeapon(weapon.stack, weapon.wayOut());
                             }}};

// An item's type, and the jump for a god that may be seen.
constexpr struct {
  int64_t itemType, jumpId;
} ofGods[] = {{41, 60}, {33, 60}, {35, 63}, {37, 68}};
// Must accept just what growGod has a jump for: an item let through here but unknown there would
// do nothing.
bool isForGods(const UseItemJump::Use& use) {
  const ItemRow& item = use.item;
  return item.ItemType == 39 || item.DetailedType == 81 || item.DetailedType == 82 ||
         std::ranges::any_of(ofGods, [&](auto& one) { return one.itemType == item.ItemType; });
}
void growGod(const UseItemJump::Use& use) {
  const int64_t god = use.item.UseParam2;
  for (auto [itemType, jumpId] : ofGods) {
    if (itemType != use.item.ItemType) continue;
    if (DragonGodManager::maySeeGod(god)) return use.jump(jumpId, god);
    // Indexed by type less 1, so main and second gods share the first text, and a scroll, type 3,
    // gets Ls_wsx2.
    constexpr std::string_view notShown[] = {"Ls_wsx1", "Ls_wsx1", "Ls_wsx2", "Ls_wsx3"};
    if (int64_t kind = DragonGodManager::typeOf(god); kind >= 1 && kind <= std::ssize(notShown))
      say(notShown[kind - 1]);
    return;
  }
  // These items belong to no single god, so the jump goes without one.
  if (use.item.ItemType == 39 || use.item.DetailedType == 82) use.jump(66);
  else if (use.item.DetailedType == 81) use.jump(61);
}
const UseItemJump::UsedHere growth{4, DragonGodManager::gate.functionId, isForGods, growGod};

}  // namespace
}  // namespace layer
