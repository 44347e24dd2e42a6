#pragma once
#include "screens/Page.h"
#include "screens/Screen.h"

// The currencies at the top of a full screen, kept current while it shows: a row of its table. A bar that
// also counts items is a CurrencyBarGroup.
//
//   {"ComUI_currencyBar", CommonUI::SetTopCoinBar([this] { Close(); }, [] { PetScreen.Open(); })}
//
// Its add buttons tell where to get more. Leave closes the screen before the player goes there, and back
// opens it again; a screen that knows its own way gives that: [this] { return wayBack(); }
namespace CommonUI {

// Diamonds, bound diamonds and coins, and one more.
Trait SetTopCoinBar(Callback<> leave, Callback<> back, std::optional<int64_t> extraType = {});
Trait SetTopCoinBar(Function<WayBack()> way, std::optional<int64_t> extraType = {});
Trait topCoinBar(Function<WayBack()> way, Function<int64_t()> extraType);  // asked as it is drawn; 0: none
// Any currencies, in this order, in place of the three.
Trait SetTopMoneyBar(Callback<> leave, Callback<> back, List<int64_t> types = {11, 0, 1});
Trait SetTopMoneyBar(Function<WayBack()> way, List<int64_t> types);

void RefreshWhenCoinChange();  // all that show

}  // namespace CommonUI
