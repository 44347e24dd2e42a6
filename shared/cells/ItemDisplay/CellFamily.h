#pragma once
#include "core/Registered.h"
#include "shared/cells/ItemDisplay/Marks.h"

namespace layer {

// How the cells of one kind of equipment look. The feature that it belongs to declares that:
//
//   const CellFamily cells{{.itemType = ItemType::dragonFire, .marks = drawMarks}};
class CellFamily : public Registered<CellFamily> {
 public:
  struct Piece {  // a cell that is being drawn
    const ItemCellData& item;
    Node cell, marks;  // marks: the node of `overlay`, if the family has one
    int64_t quality = 0, stars = 0;
    int64_t id() const { return item.m_itemId; }
    void say(std::string_view text, std::string_view level = {}, std::string_view level2 = {}) const;
  };
  using Arrow = ItemDisplay::Arrow;

  // What the cell's data tell, or else the item's row.
  static int64_t quality(const ItemCellData& item);
  static int64_t stars(const ItemCellData& item);
  static int64_t noStars(const ItemCellData&) { return 0; }
  static Arrow asTold(const Piece& piece);  // ItemCellData::m_compare
  static Arrow noArrow(const Piece&) { return Arrow::none; }

  struct Definition {
    int64_t itemType = 0;                   // the items of this type belong to the family; 0: of any type
    bool (*has)(int64_t itemId) = nullptr;  // and of these only those for which this is true
    void (*marks)(const Piece& piece) = nullptr;  // writes texts and marks onto the cell
    int64_t (*quality)(const ItemCellData& item) = CellFamily::quality;
    int64_t (*stars)(const ItemCellData& item) = CellFamily::stars;
    Arrow (*compare)(const Piece& piece) = asTold;  // whether it is better than the piece that is worn
    ItemDisplay::Stars kind = ItemDisplay::Stars::column;
    ItemDisplay::Overlay overlay = ItemDisplay::equipmentMarks;
    bool shinesByStars = true;  // false: its stars don't count for the effects that it shines with
  };
  CellFamily(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}
  static const CellFamily* of(int64_t itemId);

  const Definition definition;
};

}  // namespace layer
