#pragma once
#include "core/List.h"
#include "screens/Screen.h"

namespace layer {

// What may be won somewhere, item by item, to look at.
inline const Screen<List<int64_t>> WinnableItemsPanel{
    .path = "ui/BattleFieldPanel/BattleFieldEquipPanel",
    .name = "BattlefieldEquipPanel",
    .chain = 1000,
    .layer = 1};

}  // namespace layer
