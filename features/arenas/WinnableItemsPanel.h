#pragma once
#include "core/List.h"
#include "screens/Screen.h"

namespace layer {

// Shows items that can be won, given by their ids.
inline const Screen<List<int64_t>> WinnableItemsPanel{
    .path = "ui/BattleFieldPanel/BattleFieldEquipPanel",
    .name = "BattlefieldEquipPanel",
    .chain = 1000,
    .layer = 1};

}  // namespace layer
