#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

namespace layer::ItemDisplay {

// What an item is drawn onto. A screen may have some of it only; the marks that stand on the cell itself need that.
struct CellParts {
  Node cell = {};
  Node background = {}, icon = {}, border = {};
  Node count = {}, level = {}, equipLevel = {};
  Node stars = {}, moreStars = {}, piece = {};
  static CellParts of(Node cell);
};

// Draws an item as the large cells of tips show it: with the stars of what grows, the class of wings and talismans, and
// how far equipment is strengthened. It can be drawn again.
void paint(const CellParts& parts, const ItemCellData& item, bool shines = true);
inline void paintCell(Node cell, const ItemCellData& item) { paint(CellParts::of(cell), item); }

// Only these, of an item that a table has; the name in the colour of the quality.
void paintIcon(const CellParts& parts, int64_t itemId, std::optional<int64_t> quality = {}, Node name = {});

struct SimpleLook {
  std::optional<int64_t> quality = {};
  bool hasEffects = true, isGrey = false;
};
Cell showPlainItem(
    Node parent, int64_t itemId, const SimpleLook& look = {});  // without marks; one that is there changes

}  // namespace layer::ItemDisplay
