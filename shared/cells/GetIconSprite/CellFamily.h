#pragma once
#include "core/Listed.h"
#include "shared/cells/GetIconSprite/Marks.h"

namespace layer {

// How the cells of a kind of pieces look, told by the feature that they belong to:
//
//   const CellFamily cells{{.itemType = ItemType::dragonFire, .marks = drawMarks}};
class CellFamily : public Listed<CellFamily> {
 public:
  struct Piece {  // a cell in the making
    const ItemCellData& item;
    Node cell, marks;  // the family's own marks stand apart
    int64_t quality = 0, stars = 0;
    int64_t id() const { return item.m_itemId; }
    void say(std::string_view text, std::string_view level = {}, std::string_view level2 = {}) const;
  };
  using Arrow = GetIconSprite::Arrow;

  // What came with the item, else its own.
  static int64_t quality(const ItemCellData& item);
  static int64_t stars(const ItemCellData& item);
  static int64_t noStars(const ItemCellData&) { return 0; }
  static Arrow asTold(const Piece& piece);
  static Arrow noArrow(const Piece&) { return Arrow::none; }

  struct Told {
    int64_t itemType = 0;
    bool (*has)(int64_t itemId) = nullptr;  // of that type; without one, of any
    void (*marks)(const Piece& piece) = nullptr;
    int64_t (*quality)(const ItemCellData& item) = CellFamily::quality;
    int64_t (*stars)(const ItemCellData& item) = CellFamily::stars;
    Arrow (*compare)(const Piece& piece) = asTold;  // beside what is worn
    GetIconSprite::Stars kind = GetIconSprite::Stars::column;
    GetIconSprite::Overlay overlay = GetIconSprite::Node_Equip;
    bool shinesByStars = true;
  };
  CellFamily(Told told, std::source_location at = std::source_location::current())
      : Listed(at), told(std::move(told)) {}
  static const CellFamily* of(int64_t itemId);

  const Told told;
};

}  // namespace layer
