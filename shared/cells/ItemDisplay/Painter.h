#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

namespace layer::ItemDisplay {

// The nodes that an item is drawn onto. A screen may have only some of them; some marks need `cell`.
struct CellParts {
  Node cell = {};
  Node background = {}, icon = {}, border = {};
  Node count = {}, level = {}, equipLevel = {};
  Node stars = {}, moreStars = {}, piece = {};
  static CellParts of(Node cell);
};

// Draws an item as the large cells of tips show it: also with the stars of heroes and mounts,
// the class of wings and talismans, and how far equipment is strengthened. Another item can be
// drawn onto the same nodes later.
void paint(const CellParts& parts, const ItemCellData& item, bool shines = true);
inline void paintCell(Node cell, const ItemCellData& item) { paint(CellParts::of(cell), item); }

// Draws only the icon, the quality and the mark of fragments, and writes the name into its node. An item that
// is in no table changes nothing.
void paintIcon(const CellParts& parts, int64_t itemId, std::optional<int64_t> quality = {}, Node name = {});

struct SimpleLook {
  std::optional<int64_t> quality = {};
  bool hasEffects = true, isGrey = false;
};
// For screens that others bring along: shows an item without marks. The parent has one such cell: the next
// call changes it.
Cell showPlainItem(Node parent, int64_t itemId, const SimpleLook& look = {});

}  // namespace layer::ItemDisplay
