#pragma once
#include <cstdint>
#include <optional>

// What an item cell shows: an item, a currency (type + 1000), experience (100) or a piece of equipment.
struct ItemCellData {
  int64_t m_itemId = 0;
  int64_t m_itemNum = 0;                    // 0 shows no count
  std::optional<int64_t> m_character = {};  // the quality; the item's own when it isn't given
  std::optional<int64_t> m_bind = {};       // 1 bound
  int64_t m_star = 0;
  int64_t m_id = 0;  // of a piece that the player holds
  bool m_isOrn = false;
};
