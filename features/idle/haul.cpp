/*
 * Fills a node with the cells of a haul, the sorted pieces before the items, and clears what stood
 * there first.
 */
#include "features/idle/haul.h"

#include <ranges>

#include "core/guarded.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/tips/Tips.h"

namespace layer::IdleManager {
namespace {

// Takes the haul by value because the pieces are sorted in place.
void show(Node place, Haul found) {
  constexpr size_t most = 300;  // of pieces and of items: nobody looks through more
  clearCells(place);
  // Pieces of equal m_character keep the order in which they came.
  std::ranges::stable_sort(found.pieces, std::greater(), &msg::EquipPiece::m_character);
  auto cell = [place](const ItemCellData& item) { return ItemDisplay::showItem(place, item).frame; };
  for (const auto& piece : found.pieces | std::views::take(most))
    guarded([&] { cell(ItemDisplay::cell(piece)).onPress([piece] { Tips::showBesideWorn(piece); }); });
  for (const auto& item : found.items | std::views::take(most)) guarded([&] { Tips::reg(cell(item), item); });
}

}  // namespace

Trait showsFound(Function<Haul()> haul) {
  // The haul is asked for at each draw, not when the trait is made.
  return {.draw = [haul](Node place) { show(place, haul()); }};
}

}  // namespace layer::IdleManager
