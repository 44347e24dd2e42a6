#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace layer {

// What an item cell shows: an item, a currency (type + 1000), experience (100) or a piece of equipment. Where
// only the item is given, a piece shows as any other item.
struct ItemCellData {
  int64_t m_itemId = 0;
  int64_t m_itemNum = 0;               // 0 shows no count
  std::string countText = {};          // in place of the count: "7/6"
  int64_t m_id = 0;                    // of a piece or stack that the player holds
  std::optional<int64_t> m_bind = {};  // 1 bound
  // Of a piece; what isn't given is the item's own.
  std::optional<int64_t> quality = {}, m_star = {}, m_order = {}, m_rank = {}, m_score = {};
  int64_t m_level = 0;  // of a rune or soul; how far a piece is strengthened
  int64_t m_stage = 0, m_consume = 0;
  int64_t m_compare = 0;    // 1 better than what is worn, -1 worse
  int64_t m_multiple = 0;   // how many times over it was given
  int64_t m_timeLimit = 0;  // 1: it runs out
  bool m_isOrnament = false;
  bool m_noWay = false;  // its tips lead nowhere
  bool operator==(const ItemCellData&) const = default;
};

}  // namespace layer
