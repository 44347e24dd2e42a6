#include "core/message.h"
#include "features/darkflame/DarkFlameManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/player/Currencies.h"

namespace layer {

using ScriptCallHost::phrase;

// The screen that breaks down stored pieces and dust.
namespace DarkFlameManager {
namespace {

constexpr int64_t dustCurrency = 37;

bool isDust(const LinePiece& piece) {  // other items in the bag can't be broken down
  return ScriptCallHost::GetItemDetailedType(piece.m_cfg_id) == 222;
}
const Rows& itemRemains(int64_t itemId) { return AnyanEquipBaseData.Get(itemId).orEmpty().DecomposeItem; }

List<ItemCellData> remainsOf(const List<int64_t>& uids) {
  List<ItemCellData> goods;
  for (int64_t uid : uids)
    if (const auto piece = pieces().find(uid)) {
      if (isPiece(*piece)) addRemains(goods, itemRemains(piece->m_cfg_id));
      else if (isDust(*piece))
        addGoods(goods, {{dustCurrency, ScriptCallHost::GetItemUseParam2(piece->m_cfg_id)}}, piece->m_amount);
    }
  return goods;
}

// The item whose amount the screen always shows, also when the chosen pieces give none of it.
int64_t material() {
  List<ItemCellData> goods;
  if (const auto& rows = AnyanEquipBaseData.rows(); !rows.empty()) addRemains(goods, rows[0].DecomposeItem);
  return goods.empty() ? CurrencyType::asItem(dustCurrency) : goods[0].m_itemId;
}

// The text "up to order ..." for each order from 2 on. Their keys lie in several ranges of numbers.
std::string orderText(int64_t upTo) {
  const int64_t number = upTo - 1;
  if (number > 39) return "";
  return phrase(
      str("AutoExport", number <= 14   ? 488 - number
                        : number == 15 ? 1935
                        : number <= 19 ? 2189 - number
                                       : 2474 + number));
}
const BreakDown::Filter orders{.setting = "_AnYanEquipResolve2", .usual = 1, .options = [] {
                                 List<std::string> texts;
                                 for (int64_t order = highestOrder(); order > 1; --order)
                                   texts.push_back(orderText(order));
                                 texts.push_back(phrase("AutoExport355"));  // all
                                 return texts;
                               }};

}  // namespace

void openBreakDown() {
  auto loose = [] {
    List<const LinePiece*> all;
    for (const LinePiece& piece : pieces().stored())
      if (isDust(piece) || (isPiece(piece) && !itemRemains(piece.m_cfg_id).empty())) all.push_back(&piece);
    std::ranges::stable_sort(all, {}, [](const LinePiece* piece) {
      return isPiece(*piece) ? std::max<int64_t>(piece->m_order, 1) : 0;
    });
    List<ItemCellData> cells;
    for (const LinePiece* piece : all) cells.push_back(cellOf(*piece));
    return cells;
  };
  // Chosen from the start: dust, and pieces of kind 1 that are no better than the worn one.
  auto goes = [](const ItemCellData& cell) {
    const auto piece = pieces().find(cell.m_id);
    if (!piece || !isPiece(*piece)) return true;
    const int64_t upTo = orders.value();
    return kindOf(piece->m_part).number == 1 && piece->m_score <= worn(piece->m_part).orEmpty().m_score &&
           (upTo == 1 || piece->m_order <= upTo);
  };
  auto kind = [](const ItemCellData& cell) {
    const auto piece = pieces().find(cell.m_id);
    return piece && isPiece(*piece) ? kindOf(piece->m_part).number : 0;
  };
  DarkFlameBreakDownPanel.Open(
      {.items = loose,
       .changed = std::string(changed),
       .preselected = goes,
       .precious = [=](const ItemCellData& cell) { return kind(cell) > 1; },
       .warning = [=](const ItemCellData& cell) { return phrase("FLMZText020", kindName(kind(cell))); },
       .dayMark = "AnYanEquipResolveAlert",
       .gives = remainsOf,
       .ask = [](const List<int64_t>& uids) { send(msg::U2GS_dark_flame_eq_break_down{uids}); },
       .material = material(),
       .titleKey = "FLMZText021",
       .buttonKey = "fuwentext9",
       .filters = {&orders},
       .bagSize = storeSize()});
}

}  // namespace DarkFlameManager
}  // namespace layer
