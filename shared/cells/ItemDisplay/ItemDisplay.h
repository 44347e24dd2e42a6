#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Node.h"
#include "shared/cells/ItemCellData.h"

namespace layer {
namespace msg {
struct BagItemRecord;
struct EquipPiece;
}  // namespace msg

namespace ItemDisplay {

struct Cell {
  Node cell;
  Node frame;  // for taps with a use of their own; others are the row's
};
struct Look {
  double size = 0;  // of its sides; 0: as the parent has it
  bool hasEffects = true;
  std::optional<int64_t> alignment = {};  // of the count
  bool isCompared = true;                 // with what is worn
};
// One more cell of the host's pool, which goes back to it by itself. What is drawn anew clears its place first: a cell
// that comes again stays then as it is (screens/RowCells.h).
Cell showItem(Node parent, const ItemCellData& item, const Look& look = {});
ItemCellData cell(const msg::BagItemRecord& stack);
ItemCellData cell(const msg::EquipPiece& piece);

void colourFrame(Node frame, int64_t quality);  // below 0 there is no frame

// In the colour of its quality; cut to so many letters, if that is wanted.
std::string itemName(int64_t itemId, std::optional<int64_t> quality = {}, int64_t mostLetters = 0);
std::string typeNameOf(int64_t itemId);

// An attribute's name; ahead of it stands whose it is: 1 the team's, 2 a hero's, 3 the character's.
std::string attributeName(int64_t attributeId, int64_t whose = 0);

}  // namespace ItemDisplay
}  // namespace layer
