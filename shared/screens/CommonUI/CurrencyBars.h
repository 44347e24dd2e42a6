#pragma once
#include "screens/Page.h"
#include "screens/Screen.h"

// The currencies at the top of a full screen, for its controls(). The amounts follow each change while it
// shows. For two items, or changing ones, take a CurrencyBarGroup.
//
//   {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })}
//
// Its add buttons lead to where more can be got; `way` leads back from there.
namespace layer::CommonUI {

// Diamonds, bound diamonds, coins, and perhaps one more currency or item.
Trait topCoinBar(Function<WayBack()> way, std::optional<int64_t> extraType = {});
// `extraType` is asked when the bar appears; 0: none.
Trait topCoinBar(Function<WayBack()> way, Function<int64_t()> extraType);
// Any currencies, in this order, in place of the three.
Trait topMoneyBar(Function<WayBack()> way, List<int64_t> types);

void refreshCurrencyBars();  // all that show

}  // namespace layer::CommonUI
