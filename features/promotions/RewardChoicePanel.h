#pragma once
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer::PromotionCenterManager {

// Lets the player choose `count` of these rewards. `choose` is handed their places in the list, in the order
// in which the player has chosen them.
struct RewardChoice {
  List<ItemCellData> rewards = {};
  int64_t count = 1;
  Callback<const List<int64_t>&> choose = {};
};
inline const Screen<RewardChoice> RewardChoicePanel{
    .path = "ui/PromotionCenter/PromotionSelectPanel", .chain = 1200, .layer = 1, .later = true};

}  // namespace layer::PromotionCenterManager
