#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Node.h"

namespace msg {
struct BagItemRecord;
struct EquipPiece;
}  // namespace msg

// What an item cell shows: an item, a currency (type + 1000), experience (100) or a piece of equipment. Where
// only the item is given, a piece shows as any other item.
struct ItemCellData {
  int64_t m_itemId = 0;
  int64_t m_itemNum = 0;               // 0 shows no count
  std::string countText = {};          // in place of the count: "7/6"
  int64_t m_id = 0;                    // of a piece or stack that the player holds
  std::optional<int64_t> m_bind = {};  // 1 bound
  // Of a piece; what isn't given is the item's own.
  std::optional<int64_t> m_character = {}, m_star = {}, m_order = {}, m_rank = {},
                         m_score = {};  // m_character: quality
  int64_t m_level = 0;                  // of a rune or soul; how far a piece is strengthened
  int64_t m_stage = 0, m_consume = 0;
  int64_t m_compare = 0;    // 1 better than what is worn, -1 worse
  int64_t m_multiple = 0;   // how many times over it was given
  int64_t m_timeLimit = 0;  // 1: it runs out
  bool m_isOrn = false;
  bool m_noWay = false;  // its tips lead nowhere
  bool operator==(const ItemCellData&) const = default;
};

namespace GetIconSprite {

struct Cell {
  Node cell;
  Node frame;  // for taps with a use of their own; others are the row's
};
struct Look {
  double size = 0;  // of its sides; 0: as the parent has it
  bool hasEffects = true;
  std::optional<int64_t> alignment = {};  // of the count
};
// The cell comes from the host's pool. Whoever asked for it gives it back.
Cell CreateItem(Node parent, const ItemCellData& item, const Look& look = {});
ItemCellData cell(const msg::BagItemRecord& stack);
ItemCellData cell(const msg::EquipPiece& piece);

void SetColors(Node frame, int64_t quality);  // below 0 there is no frame

// In the colour of its quality; cut to so many letters, if that is wanted.
std::string GetItemName(int64_t itemId, std::optional<int64_t> quality = {}, int64_t mostLetters = 0);
std::string GetItemTypeName(int64_t itemId);

// An attribute's name; ahead of it stands whose it is: 1 the team's, 2 a hero's, 3 the character's.
std::string GetPropNameStr(int64_t attributeId, int64_t whose = 0);

}  // namespace GetIconSprite
