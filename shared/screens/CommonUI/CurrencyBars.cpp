/*
 * Keeps the currency bars on screens filled and up to date. A trait's draw looks for its bar in
 * the shared state, builds and stores it if there is none, and then writes the amounts; its hide
 * removes the bar again. Because the state lists the bars that show, refreshCurrencyBars can
 * rewrite their amounts without knowing the screens.
 */
#include "shared/screens/CommonUI/CurrencyBars.h"

#include "core/ModuleState.h"
#include "shared/items/ItemWayManager.h"
#include "shared/player/Currencies.h"
#include "shared/tips/Tips.h"

namespace layer::CommonUI {
namespace {

struct Bar {
  struct Amount {
    Node text;
    int64_t type;
  };
  Node node;
  enum Form { coins, money } form;  // of topCoinBar or topMoneyBar; a node may have one of each
  Function<WayBack()> way;
  std::vector<Amount> amounts = {};
  std::vector<Node> copies = {};  // cells that this bar has made

  void add(Node cell, int64_t type, bool tellsItem = true) {
    // The icon, tips and add button work with the item id, but the amount is looked up by the
    // original type.
    int64_t item = CurrencyType::asItem(type);
    Node icon = cell.child("icon");
    icon.setItemIcon(item);
    if (tellsItem) Tips::reg(icon, item);
    // The handler holds its own copy of the callback. Capturing the bar instead would leave it
    // dangling, because bars are moved into the vector and shift as it changes.
    cell.child("addBtn").onPress([item, way = way] { ItemWayManager::show(item, way()); });
    amounts.push_back({cell.child("Text"), type});
  }
  void refresh() const {
    for (const auto& [text, type] : amounts) text.setText(PlayerInfo::amountText(type));
  }
};

struct State {
  std::vector<Bar> bars;
};
ModuleState<State> state;

constexpr std::pair<std::string_view, int64_t> fixedCells[] = {
    {"ComUI_currencyBar_Zuan", CurrencyType::diamonds},
    {"ComUI_currencyBar_bangZuan", CurrencyType::boundDiamonds},
    {"ComUI_currencyBar_coin", CurrencyType::coins},
};
constexpr std::string_view extraCell = "ComUI_currencyBar_RawImg";

auto isOf(Node node, Bar::Form form) {
  return [=](const Bar& bar) { return bar.node == node && bar.form == form; };
}

void dropBar(Node node, Bar::Form form) {
  std::erase_if(state->bars, [isIt = isOf(node, form)](const Bar& bar) {
    if (!isIt(bar)) return false;
    // The copies go with their bar; otherwise each new showing would add another set beside the
    // old ones.
    for (Node copy : bar.copies) copy.destroy();
    return true;
  });
}

// `fill` runs when the bar appears. Whenever it is drawn after that, only the amounts are written anew.
Trait topBar(Bar::Form form, Function<WayBack()> way, Function<void(Bar&)> fill) {
  auto draw = [=](Node node) {
    auto bar = std::ranges::find_if(state->bars, isOf(node, form));
    if (bar == state->bars.end()) {
      // The bar is built aside and stored only once fill has finished, so a fill that throws
      // leaves no half-made bar in the state.
      Bar filled{node, form, way};
      fill(filled);
      // Inserting may move the vector's storage, so the iterator is taken anew from the result.
      bar = state->bars.insert(state->bars.end(), std::move(filled));
    }
    bar->refresh();
  };
  return {.draw = draw, .hide = [form](Node node) { dropBar(node, form); }};
}

}  // namespace

Trait topCoinBar(Function<WayBack()> way, std::optional<int64_t> extraType) {
  // A missing type becomes 0, which means no extra cell.
  return topCoinBar(std::move(way), [=] { return extraType.value_or(0); });
}
Trait topCoinBar(Function<WayBack()> way, Function<int64_t()> extraType) {
  return topBar(Bar::coins, std::move(way), [=](Bar& bar) {
    for (auto [cell, type] : fixedCells) bar.add(bar.node.child(cell), type);
    // Asked only while the bar is being filled; a later change of type shows after the bar has
    // been hidden and drawn again.
    const int64_t extra = extraType();
    if (!extra) return;
    bar.node.child(extraCell).setActive(true);
    // This cell gets no tips on its icon, unlike the fixed ones.
    bar.add(bar.node.child(extraCell), extra, false);
  });
}

Trait topMoneyBar(Function<WayBack()> way, List<int64_t> types) {
  return topBar(Bar::money, std::move(way), [=](Bar& bar) {
    for (auto [cell, type] : fixedCells) bar.node.child(cell).setActive(false);
    Node pattern = bar.node.child(extraCell);
    // The extra cell serves only as a pattern here and stays hidden itself.
    pattern.setActive(false);
    for (int64_t type : types) {
      // The size is read before the copy is added, so names end in 1, 2, 3 and so on. Keeping the
      // copy in the list lets dropBar destroy it.
      bar.copies.push_back(pattern.clone(bar.node, str(extraCell, bar.copies.size() + 1)));
      bar.add(bar.copies.back(), type);
    }
  });
}

void refreshCurrencyBars() {
  for (const Bar& bar : state->bars) guarded([&] { bar.refresh(); });
}

}  // namespace layer::CommonUI
