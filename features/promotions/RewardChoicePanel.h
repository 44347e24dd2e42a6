#pragma once
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer::PromotionCenterManager {

// Lets the player choose so many of these awards. Choose hears their places, in the order of the choice.
struct RewardChoice {
  List<ItemCellData> awards = {};
  int64_t count = 1;
  Callback<const List<int64_t>&> choose = {};
};
inline const Screen<RewardChoice> RewardChoicePanel{
    .path = "ui/PromotionCenter/PromotionSelectPanel", .chain = 1200, .layer = 1, .later = true};

}  // namespace layer::PromotionCenterManager
