#pragma once
#include "shared/cells/GetIconSprite.h"
#include "shared/models/Models.h"

// Items that stand for something that grows, a mount's card for example, or for a piece of equipment: what
// the player would have with them.
namespace CommonUI {

int64_t GetModelCfgIdByItemId(int64_t itemId);  // what the model goes by; 0 when there is none

// The model, in the shared panel or on a screen itself. What it is need not be told.
bool LoadModelByItemId(int64_t itemId, int64_t layer, ModelShow show);
Node GetModelByItemId(int64_t itemId, UIScene screen, ModelShow show);

// What it would add to the battle value, fresh or fully grown.
int64_t GetBattleValueByType(int64_t itemId, bool highest = false);

struct EquipProperty {
  int64_t m_index = 0, m_value = 0;  // the attribute
  int64_t m_character = 3;
  int64_t m_add_value = 0;
  bool operator==(const EquipProperty&) const = default;
};
struct EquipPreview {  // the best that a piece can be
  int64_t m_cfg_id = 0, m_character = 0, m_star = 0, m_score = 0;
  bool m_isLock = false;
  List<EquipProperty> m_rand_prop = {}, m_beyond_prop = {};
  List<EquipProperty> m_gd_prop = {};  // of a dragon ornament
};
EquipPreview MaxGoodEquipInfo(const ItemCellData& piece);

}  // namespace CommonUI
