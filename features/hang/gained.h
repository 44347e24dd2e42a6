/*
 * Joins several lists of equipment pieces into one list of item cells, sorted by falling
 * m_character; cells that tie keep the order in which they were passed in.
 */
#pragma once
#include "schema/GetItemShowManager.h"
#include "shared/gains/Gains.h"

namespace AutohostManager {

// The best ones first.
inline Gains piecesOf(std::initializer_list<const List<msg::EquipPiece>*> parts) {
  Gains cells;
  for (const auto* pieces : parts)
    for (const auto& piece : *pieces) cells.push_back(GetIconSprite::cell(piece));
  std::ranges::stable_sort(cells, std::greater(), &ItemCellData::m_character);
  return cells;
}

}  // namespace AutohostManager
