#pragma once
#include "core/List.h"
#include "screens/Screen.h"

// What may be won somewhere, item by item, to look at.
struct MayBeWon {
  List<int64_t> items = {};
  bool isDraw = false;  // a draw of a single item isn't worth a look
};
inline const Screen<MayBeWon> BattlefieldEquipPanel{
    .path = "ui/BattleFieldPanel/BattleFieldEquipPanel",
    .name = "BattlefieldEquipPanel",
    .chain = 1000,
    .layer = 1};
