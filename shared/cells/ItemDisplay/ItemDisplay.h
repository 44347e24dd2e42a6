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
  Node frame;  // takes taps on the item; without a listener here, they press the row
};
struct Look {
  double size = 0;  // the length of its sides; 0: as large as the parent says
  bool hasEffects = true;
  std::optional<int64_t> alignment = {};  // of the count
  bool isCompared = true;                 // an arrow tells whether it is better than the piece that is worn
};
// Adds a cell to the parent; the host takes it back when the screen goes. Whoever draws again first calls
// clearCells (screens/RowCells.h): a cell that comes again is then kept as it is.
Cell showItem(Node parent, const ItemCellData& item, const Look& look = {});
ItemCellData cell(const msg::BagItemRecord& stack);
ItemCellData cell(const msg::EquipPiece& piece);

void colourFrame(Node frame, int64_t quality);  // a quality below 0 hides the frame

// The name in the colour of the item's quality. mostLetters: a longer name is cut; 0: it never is.
std::string itemName(int64_t itemId, std::optional<int64_t> quality = {}, int64_t mostLetters = 0);
std::string typeNameOf(int64_t itemId);

// An attribute's name. `whose` puts a word in front of it: 1 the team, 2 a hero, 3 the character; 0 none.
std::string attributeName(int64_t attributeId, int64_t whose = 0);

}  // namespace ItemDisplay
}  // namespace layer
