/*
 * Fills the shared break-down screen for the stored pieces of the dragon fire. openBreakDown()
 * hands it callbacks: one lists the pieces that leave something behind, one marks those to be
 * picked beforehand, one adds up the goods for the chosen uids, and one sends these uids to the
 * server. The callbacks for marking and for goods look a piece up again by its uid, so a piece
 * that has gone meanwhile is passed over.
 */
#include "core/message.h"
#include "features/dragonfire/DragonFireEquipManagerPrivate.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/Currencies.h"

namespace layer {

using ScriptCallHost::phrase;

// Pieces and other items in the bag of the dragon fire can be broken
// down: the player gets materials for them.
namespace DragonFireEquipManager {
namespace {

constexpr int64_t creamCurrency = 40;
const Rows& itemRemains(int64_t itemId) { return LongyanEquipBaseData.Get(itemId).orEmpty().DecomposeItem; }
const BreakDown::Filter qualities{.setting = "_DragonFireEquipResolve1", .usual = 2, .options = [] {
                                    return List<std::string>{
                                        Markup::inColourOf(4, phrase("fuwentext18")),
                                        Markup::inColourOf(3, phrase("fuwentext17")),
                                        Markup::inColourOf(2, phrase("fuwentext16"))};
                                  }};
const BreakDown::Filter stars{.setting = "_DragonFireEquipResolve2", .usual = 1, .options = [] {
                                return List<std::string>{phrase("AutoExport492")};
                              }};

int64_t material() {  // what a piece is broken down into: all give the same as the first one in the table
  const auto& rows = LongyanEquipBaseData.rows();
  const auto given = rows.empty() ? List<Cost>() : firstCost(rows[0].DecomposeItem);
  // With an empty table, or a first row that gives nothing, the item of creamCurrency is used.
  return given.empty() ? CurrencyType::asItem(creamCurrency) : given[0].item;
}

// The piece isn't better than the one in any place where it could be worn or collected.
bool isSpare(const LinePiece& piece) {
  // An equal score isn't better: with 500 held, a piece of 500 is spare and one of 501 is kept. A
  // piece without a dragon of its own is measured against every dragon, and a single one it would
  // improve is enough to keep it.
  const Fit fit = fitOf(piece.m_cfg_id);
  auto isBetterAt = [&](Use use, int64_t dragon) {
    return piece.m_score > scoreAt({use, dragon, fit.kind, fit.place});
  };
  if (!fit.dragon)
    return std::ranges::none_of(dragons(), [&](int64_t dragon) { return isBetterAt(EquipOn, dragon); });
  // Collecting counts only for a piece that can be collected at all; otherwise the worn one alone
  // decides.
  return !isBetterAt(EquipOn, fit.dragon) && !(canCollect(piece) && isBetterAt(Collect, fit.dragon));
}

}  // namespace

void openBreakDown() {
  auto loose = [] {
    List<ItemCellData> cells;
    for (const LinePiece& piece : pieces().stored())
      if (!itemRemains(piece.m_cfg_id).empty()) cells.push_back(cellOf(piece));
    return cells;
  };
  // The filters are read at each call, so a new choice counts at the next one. A value of 2 in
  // qualities lets pieces up to quality 3 pass, and a value of 1 in stars those with 0 or 1 star.
  auto goes = [](const ItemCellData& cell) {
    const auto piece = pieces().find(cell.m_id);
    return piece && isPiece(*piece) && fitOf(piece->m_cfg_id).star <= stars.value() &&
           piece->m_quality <= qualities.value() + 1 && isSpare(*piece);
  };
  DragonFireBreakDownPanel.Open(
      {.items = loose,
       .changed = std::string(changed),
       .preselected = goes,
       .precious = [](const ItemCellData& cell) { return cell.m_star.value_or(0) >= 2; },
       .warning = [](const ItemCellData&) { return phrase("DragonFire_AskBreakDown", 2); },
       .dayMark = "DragonFireResolveAlert",
       .gives =
           [](const List<int64_t>& uids) {
             List<ItemCellData> goods;
             // A record with amount 0 still counts as one piece.
             for (int64_t uid : uids)
               if (const auto piece = pieces().find(uid))
                 addGoods(goods, itemRemains(piece->m_cfg_id), std::max<int64_t>(piece->m_amount, 1));
             return goods;
           },
       .ask = [](const List<int64_t>& uids) { send(msg::U2GS_dragon_flame_decompose{uids}); },
       .material = material(),
       .titleKey = "DragonFire_BreakDown",
       .buttonKey = "fuwentext9",
       .noneKey = "DragonFire_PickFirst",
       .filters = {&qualities, &stars},
       .bagSize = storeSize()});
}

}  // namespace DragonFireEquipManager
}  // namespace layer
