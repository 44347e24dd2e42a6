/*
 * Passes activation cards, weapons of dragon gods and god weapons that are used from the bag on to
 * their managers, together with the way to leave the bag.
 */
#include "config/ItemCodes.h"
#include "features/bag/ItemUse.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/gods/GodWeaponManager.h"

// What the items of dragon gods and god weapons do.
namespace {

using Used = ItemUse::Used;

const ItemUse activationCards{{.useTypes = {40, 41}, .use = [](const Used& card) {
                                 DragonGodPanelManager::UseActivationCard(card.stack, card.leave);
                               }}};
const ItemUse weaponsOfGods{{.useTypes = {73}, .use = [](const Used& weapon) {
                               DragonGodPanelManager::CheckDragonGodWeaponUseJump(
                                   weapon.stack, weapon.leavesBag());
                             }}};
// Chosen by the item's type, not by use types as above, and given a way back besides the way out.
const ItemUse godWeapons{{.itemType = ItemType::godWeapon, .use = [](const Used& weapon) {
                            GodWeaponManager::CheckActiveItemUse(weapon.stack, weapon.leave, weapon.back);
                          }}};

}  // namespace
