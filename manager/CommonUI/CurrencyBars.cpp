/*
 * Fills the currency bars at the top of screens and keeps their amounts current. Both setters
 * return a Trait: its draw builds a bar from the node's cells and files it in the shared state,
 * and its hide takes the bar out again. When coins change, each filed bar reads its amounts anew
 * from PlayerInfo.
 */
#include "manager/CommonUI/CurrencyBars.h"

#include "core/ModuleState.h"
#include "manager/GetItemWayManger.h"
#include "manager/PlayerInfo.h"
#include "ui/TipPanel/Tips.h"

namespace CommonUI {
namespace {

struct Bar {
  struct Amount {
    Node text;
    int64_t type;
  };
  Node node;
  Callback<> leave, back;
  std::vector<Amount> amounts = {};
  std::vector<Node> copies = {};  // cells of its own

  void add(Node cell, int64_t type, bool tellsItem = true) {
    int64_t item = CurrencyType::asItem(type);
    Node icon = cell.child("icon");
    cell.setActive(true);
    icon.setItemIcon(item);
    if (tellsItem) Tips::reg(icon, item);
    // The press handler holds its own copies of the callbacks, because the bar is moved into the
    // list afterwards and may be erased.
    cell.child("addBtn").onPress(
        [item, leave = leave, back = back] { GetItemWayManger::show(item, leave, back); });
    amounts.push_back({cell.child("Text"), type});
  }
  void refresh() const {
    for (const auto& [text, type] : amounts) text.setText(PlayerInfo::getCoinCountByTypes(type));
  }
};

struct State {
  std::vector<Bar> bars;
};
ModuleState<State> state;

constexpr std::pair<std::string_view, int64_t> fixedCells[] = {
    {"ComUI_currencyBar_Zuan", 11},
    {"ComUI_currencyBar_bangZuan", CurrencyType::goldBind},
    {"ComUI_currencyBar_coin", CurrencyType::money},
};
constexpr std::string_view extraCell = "ComUI_currencyBar_RawImg";

void drop(Node node) {
  std::erase_if(state->bars, [node](const Bar& bar) {
    if (bar.node != node) return false;
    // Destroys just the cloned cells. The fixed ones belong to the screen's node and serve again
    // at the next draw.
    for (Node copy : bar.copies) copy.destroy();
    return true;
  });
}

void take(Bar bar) {
  // Sets the amounts before filing, so a new bar needn't wait for a coin change.
  bar.refresh();
  state->bars.push_back(std::move(bar));
}

}  // namespace

Trait SetTopCoinBar(Callback<> leave, Callback<> back, std::optional<int64_t> extraType) {
  auto draw = [=](Node node) {
    drop(node);
    Bar bar{node, leave, back};
    for (auto [cell, type] : fixedCells) bar.add(node.child(cell), type);
    // The extra cell gets its icon and button but no item tip.
    if (extraType) bar.add(node.child(extraCell), *extraType, false);
    take(std::move(bar));
  };
  return {.draw = draw, .hide = drop};
}

Trait SetTopMoneyBar(Callback<> leave, Callback<> back, List<int64_t> types) {
  auto draw = [=](Node node) {
    // Without this a redraw with no hide between would leave two bars for one node, and the old
    // copies beside the new.
    drop(node);
    Bar bar{node, leave, back};
    for (auto [cell, type] : fixedCells) node.child(cell).setActive(false);
    Node pattern = node.child(extraCell);
    // The pattern stays hidden and is only cloned; add switches each copy on.
    pattern.setActive(false);
    for (int64_t type : types) {
      // The number is taken before the copy joins the list, so two types get 1 and 2.
      bar.copies.push_back(pattern.clone(node, str(extraCell, bar.copies.size() + 1)));
      bar.add(bar.copies.back(), type);
    }
    take(std::move(bar));
  };
  return {.draw = draw, .hide = drop};
}

void RefreshWhenCoinChange() {
  for (const Bar& bar : state->bars) guarded([&] { bar.refresh(); });
}

}  // namespace CommonUI
