#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/models/Models.h"

namespace layer {
namespace msg {
struct EquipPiece;
}  // namespace msg

// What the player would get with an item that stands for something else, as a mount's card for a mount.
namespace CommonUI {

// What an item stands for.
namespace ItemStandsFor {
inline constexpr int64_t Hero = 1, Mount = 2, Wing = 3, Pet = 4, Holy = 5, MainDragon = 6, SpriteDragon = 7,
                         DragonWeapon = 8, DragonScroll = 9, GuardExp = 10, GuardDef = 11, Title = 12,
                         GodWeapon = 13;
}
int64_t whatItemStandsFor(int64_t itemId);  // 0: none of these
int64_t subjectOfItem(int64_t itemId);      // the id of that mount, pet ...; means nothing for other items

// Shows the model of what the item stands for, in the panel that screens share or on a screen itself. Both
// fill in `show.what`.
bool showItemModel(int64_t itemId, int64_t layer, ModelToShow show);
Node showItemModelOn(int64_t itemId, UIScene screen, ModelToShow show);

// What a pet, a mount or wings would add to the battle value, fresh or fully grown; 0 for all else.
int64_t battleValueOfItem(int64_t itemId, bool highest);

// A piece of equipment that nobody has yet, with the best attributes for its quality and stars.
msg::EquipPiece newPiece(const ItemCellData& piece);

}  // namespace CommonUI
}  // namespace layer
