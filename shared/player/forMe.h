#pragma once
#include "config/columns.h"
#include "shared/cells/ItemCellData.h"
#include "shared/player/Me.h"

namespace layer {

// Tables and the server say for which career something is; 0 is all of them.
inline bool isForMe(int64_t career) { return career == 0 || career == PlayerInfo::me().career; }

// The items of rows (career, item) that are for this player. For rows that hold more take CommonUI::rewards.
inline List<ItemCellData> itemsForMe(const List<List<int64_t>>& rows) {
  List<ItemCellData> items;
  for (const auto& [career, item] : rowsOf<2>(rows))
    if (isForMe(career)) items.push_back({.m_itemId = item});
  return items;
}

}  // namespace layer
