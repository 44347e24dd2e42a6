#pragma once
#include <string>

#include "schema/Host.h"
#include "shared/screens/CommonUI/Screens.h"

// What a card does that lifts something to a level and a star at once. What its steps would have cost comes
// back: what was spent on them already, or the card's worth when it lifts nothing.
struct CardEffect {
  bool raisesLevel = false, raisesStar = false;
  bool returnsStars = false;  // of a star that it raises
  std::string text = {};
  List<ItemCellData> returned = {};
};
CardEffect effectOf(CommonUI::GrownByCard kind, const ItemRow& card);
