#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/models/Models.h"

namespace layer {
namespace msg {
struct EquipPiece;
}  // namespace msg

// Items that stand for something that grows, a mount's card for example, or for a piece of equipment: what
// the player would have with them.
namespace CommonUI {

// What an item stands for.
namespace ItemStandsFor {
inline constexpr int64_t Hero = 1, Mount = 2, Wing = 3, Pet = 4, Holy = 5, MainDragon = 6, SpriteDragon = 7,
                         DragonWeapon = 8, DragonScroll = 9, GuardExp = 10, GuardDef = 11, Title = 12,
                         GodWeapon = 13;
}
int64_t whatItemStandsFor(int64_t itemId);  // 0: none of these
int64_t modelOfItem(int64_t itemId);        // what the model goes by; 0 when there is none

// The model, in the shared panel or on a screen itself. What it is need not be told.
bool showItemModel(int64_t itemId, int64_t layer, ModelToShow show);
Node showItemModelOn(int64_t itemId, UIScene screen, ModelToShow show);

// What a pet, a mount or wings would add to the battle value, fresh or fully grown; 0 for all else.
int64_t battleValueOfItem(int64_t itemId, bool highest);

// A piece that nobody has yet, with the attributes that it comes with at that quality and star.
msg::EquipPiece newPiece(const ItemCellData& piece);

}  // namespace CommonUI
}  // namespace layer
