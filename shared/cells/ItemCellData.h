#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace layer {

// What an item's cell on a screen shows. m_itemId is an item, a currency (its type + 1000), experience (100)
// or a piece of equipment. Equipment (ItemType::equipment), runes and souls of which nothing but the item is
// told show as any other item.
struct ItemCellData {
  int64_t m_itemId = 0;
  int64_t m_itemNum = 0;               // 0 shows no count
  std::string countText = {};          // shows instead of the count, such as "7/6"
  int64_t m_id = 0;                    // the id of the piece or stack, if the player has it
  std::optional<int64_t> m_bind = {};  // 1: bound
  // Of a piece of equipment. What is left out is taken from the item's row; but quality and stars of
  // ItemType::equipment are those of the player's piece m_id, or 0.
  std::optional<int64_t> quality = {}, m_star = {}, m_order = {}, m_rank = {}, m_score = {};
  int64_t m_level = 0;                 // of a rune or soul; for equipment, how far it is strengthened
  int64_t m_stage = 0, m_consume = 0;  // the stage of a rune; how many a relic sigil uses up
  int64_t m_compare = 0;               // 1: better than the piece that is worn, -1: worse
  int64_t m_multiple = 0;              // 2: a promotion has given twice as much
  int64_t m_timeLimit = 0;             // 1: it runs out some day, -1: it has run out
  bool m_isOrnament = false;
  bool m_noWay = false;  // its tips have no buttons that lead to other screens
  bool operator==(const ItemCellData&) const = default;
};

}  // namespace layer
