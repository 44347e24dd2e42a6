#pragma once
#include "core/Registered.h"
#include "shared/cells/ItemDisplay/Marks.h"

namespace layer {

// How the cells of a kind of pieces look, told by the feature that they belong to:
//
//   const CellFamily cells{{.itemType = ItemType::dragonFire, .marks = drawMarks}};
class CellFamily : public Registered<CellFamily> {
 public:
  struct Piece {  // a cell in the making
    const ItemCellData& item;
    Node cell, marks;  // the family's own marks stand apart
    int64_t quality = 0, stars = 0;
    int64_t id() const { return item.m_itemId; }
    void say(std::string_view text, std::string_view level = {}, std::string_view level2 = {}) const;
  };
  using Arrow = ItemDisplay::Arrow;

  // What came with the item, else its own.
  static int64_t quality(const ItemCellData& item);
  static int64_t stars(const ItemCellData& item);
  static int64_t noStars(const ItemCellData&) { return 0; }
  static Arrow asTold(const Piece& piece);
  static Arrow noArrow(const Piece&) { return Arrow::none; }

  struct Definition {
    int64_t itemType = 0;
    bool (*has)(int64_t itemId) = nullptr;  // of that type; without one, of any
    void (*marks)(const Piece& piece) = nullptr;
    int64_t (*quality)(const ItemCellData& item) = CellFamily::quality;
    int64_t (*stars)(const ItemCellData& item) = CellFamily::stars;
    Arrow (*compare)(const Piece& piece) = asTold;  // beside what is worn
    ItemDisplay::Stars kind = ItemDisplay::Stars::column;
    ItemDisplay::Overlay overlay = ItemDisplay::equipmentMarks;
    bool shinesByStars = true;
  };
  CellFamily(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}
  static const CellFamily* of(int64_t itemId);

  const Definition definition;
};

}  // namespace layer
