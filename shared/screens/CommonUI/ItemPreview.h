#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/models/Models.h"

namespace msg {
struct EquipPiece;
}  // namespace msg

// Items that stand for something that grows, a mount's card for example, or for a piece of equipment: what
// the player would have with them.
namespace CommonUI {

int64_t GetModelCfgIdByItemId(int64_t itemId);  // what the model goes by; 0 when there is none

// The model, in the shared panel or on a screen itself. What it is need not be told.
bool LoadModelByItemId(int64_t itemId, int64_t layer, ModelShow show);
Node GetModelByItemId(int64_t itemId, UIScene screen, ModelShow show);

// What a pet, a mount or wings would add to the battle value, fresh or fully grown; 0 for all else.
int64_t GetBattleValueByType(int64_t itemId, bool highest);

// A piece that nobody has yet, with the attributes that it comes with at that quality and star.
msg::EquipPiece MaxGoodEquipInfo(const ItemCellData& piece);

}  // namespace CommonUI
