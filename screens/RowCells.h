#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string_view>
#include <vector>

#include "host/Node.h"

namespace layer {

// Item cells on screens: the framed pictures of items. The host lends them from a pool, and they go back by
// themselves when their screen hides, or when their row is drawn again without them. If a row is drawn again
// with a cell that looks the same, that stays: effects on it go on, and the player's finger still finds it.

struct PlacedCell {
  Node cell;
  bool isNew;  // false: it stood there already, and looks right
};
// The next cell that stands on `place`. `looks` tells all that it shows: cells with the same text look the
// same.
PlacedCell placeCell(Node place, std::string_view looks);
void clearCells(Node place);                        // gives back the cells of that place
void clearCellsOn(const std::vector<Node>& nodes);  // call it before these nodes are destroyed

// The nodes on which a row of controls() has placed cells, by their keys.
struct RowCells {
  std::set<uint64_t> places;

  void release();

  // Lives while a row of controls() is drawn: all of it, or a single row of the list that it draws.
  class Drawing {
   public:
    enum Part { all, listed };
    Drawing(std::shared_ptr<RowCells> cells, Part part);
    Drawing(const Drawing&) = delete;
    ~Drawing();

   private:
    std::shared_ptr<RowCells> before_;
  };
  static std::shared_ptr<RowCells> drawn();  // those of the row that is being drawn now
};

// For cells that are placed outside of any drawing: they go back when the page hides.
void releaseWithPage(Node place);

}  // namespace layer
