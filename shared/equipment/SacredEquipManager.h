#pragma once
#include <cstdint>

#include "host/Items.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/screens/gates.h"

// Sacred equipment, a third line beside EquipManager and OlderPieces. Loose pieces lie in one bag, worn
// ones in another. The detailed type of a piece's item is the place at which it is worn. Its pieces
// can't be raised.
namespace layer::SacredEquipManager {

inline constexpr Gate gate{.functionId = 337};  // of the screen where it is worn
inline bool isOpen() { return gate.isOpen(); }
inline bool isWorn(int64_t uid) { return ItemBags::bagOf(uid) == BagType::SacredWorn; }
inline LookupResult<BagItemRecord> wornAt(int64_t place) {
  for (const BagItemRecord& piece : ItemBags::itemsIn(BagType::SacredWorn))
    if (ScriptCallHost::GetItemDetailedType(piece.m_cfg_id) == place) return &piece;
  return {};
}
inline int64_t pieceScore(int64_t itemId) {  // the order counts more than the quality
  return ScriptCallHost::GetItemOrder(itemId) * 10 + ScriptCallHost::GetItemPinzhi(itemId);
}
inline bool beatsWorn(int64_t itemId) {  // the player can wear it, and it is better than the worn one
  if (!EquipManager::whyNotWear(itemId).empty()) return false;
  auto worn = wornAt(ScriptCallHost::GetItemDetailedType(itemId));
  return !worn || pieceScore(worn->m_cfg_id) < pieceScore(itemId);
}

}  // namespace layer::SacredEquipManager
