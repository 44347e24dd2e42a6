#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string_view>
#include <vector>

#include "host/Node.h"

namespace layer {

// Item cells on screens. They come from the host's pool and go back to it by themselves: when their screen hides, when
// their row is drawn again without them, or ahead of the node on which they stand. One that would look the same stays,
// so that what shines on it goes on, and the player's finger still finds it.

struct PlacedCell {
  Node cell;
  bool isNew;  // else it stood there already
};
PlacedCell placeCell(Node place, std::string_view looks);  // the next one of that place
void clearCells(Node place);                               // where cells are placed anew
void clearCellsOn(const std::vector<Node>& nodes);         // before they are destroyed

// The places that a row of a screen's table has filled, by their keys.
struct RowCells {
  std::set<uint64_t> places;

  void release();

  // While all of the row is drawn, or one of those that it lists.
  class Drawing {
   public:
    enum Part { all, listed };
    Drawing(std::shared_ptr<RowCells> cells, Part part);
    Drawing(const Drawing&) = delete;
    ~Drawing();

   private:
    std::shared_ptr<RowCells> before_;
  };
  static std::shared_ptr<RowCells> drawn();  // of the row that is being drawn
};

void releaseWithPage(Node place);  // no row has filled it: its page releases it

}  // namespace layer
