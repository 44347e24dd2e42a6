/*
 * Supplies the shared break-down screen with its functions: breakableSouls lists what can be
 * broken down, gains works out what the chosen pieces yield, and `ask` sends their uids to the
 * server. The screen hands back only uids or cells, so each function finds the piece in souls()
 * again.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/constellations/StarSouls.h"
#include "host/Items.h"
#include "host/Texts.h"

namespace layer {

using ScriptCallHost::phrase;

// The screen that breaks down souls that aren't worn, and items that give experience.
namespace ConstellationManager {
namespace {

constexpr int64_t preciousQuality = 4;  // from this quality on the player is asked before

// A piece without a row gets the list of an empty row, and so counts as leaving nothing.
const Rows& itemRemains(const LinePiece& piece) {
  return ConstellationEquipData.Get(piece.m_cfg_id).orEmpty().DecomposeItem;
}
bool givesExp(const LinePiece& piece) {  // m_part of what isn't a soul is the item's detailed type
  constexpr int64_t experience = 180;
  return piece.m_part == experience;
}

// A soul that would leave nothing isn't offered.
List<ItemCellData> breakableSouls() {
  List<const LinePiece*> pieces;
  for (const LinePiece& piece : souls().stored())
    if (givesExp(piece) || (isSoul(piece) && !itemRemains(piece).empty())) pieces.push_back(&piece);
  // Items of experience come first, because false sorts before true; souls follow by rising order,
  // then quality. Equal ones keep the order of the store.
  std::ranges::stable_sort(pieces, {}, [](const LinePiece* piece) {
    return givesExp(*piece) ? std::tuple(false, int64_t{0}, int64_t{0})
                            : std::tuple(true, piece->m_order, piece->m_quality);
  });
  List<ItemCellData> cells;
  for (auto piece : pieces) cells.push_back(cellOf(*piece));
  return cells;
}

// Uids that are no longer held are skipped. An item of experience counts with its whole amount, a
// soul with the list from its row.
List<ItemCellData> gains(const List<int64_t>& ids) {
  constexpr int64_t currency = 2, experience = 31;
  List<ItemCellData> all;
  for (int64_t id : ids) {
    const auto piece = souls().find(id);
    if (!piece) continue;
    if (givesExp(*piece))
      addGoods(
          all, {{currency, experience, ScriptCallHost::GetItemUseParam2(piece->m_cfg_id)}}, piece->m_amount);
    else addRemains(all, itemRemains(*piece));
  }
  return all;
}

}  // namespace

void openBreakDown() {
  if (!isOpen()) return;
  StarSoulBreakDownPanel.Open(
      {.items = breakableSouls,
       .changed = std::string(changed),
       .precious =
           [](const ItemCellData& cell) {
             const auto piece = souls().find(cell.m_id);
             return piece && isSoul(*piece) && piece->m_quality >= preciousQuality;
           },
       .warning = [](const ItemCellData&) { return phrase("AutoExport2525", qualityText(preciousQuality)); },
       .dayMark = "XZSoulResolveCharacterAlert",
       .gives = gains,
       .ask =
           [](const List<int64_t>& ids) {
             send(msg::U2GS_constellation_breakdown_star_soul_equipment{ids});
           }});
}

}  // namespace ConstellationManager
}  // namespace layer
