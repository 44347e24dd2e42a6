#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/player/Me.h"

// Tables and the server say for which career something is; 0 is all of them.
inline bool isForMe(int64_t career) { return career == 0 || career == PlayerInfo::me().career; }

// What rows of (career, item) show to this player. CommonUI::awards reads those that say more.
inline List<ItemCellData> itemsForMe(const List<List<int64_t>>& rows) {
  List<ItemCellData> items;
  for (const auto& row : rows)
    if (row.size() > 1 && isForMe(row[0])) items.push_back({.m_itemId = row[1]});
  return items;
}
