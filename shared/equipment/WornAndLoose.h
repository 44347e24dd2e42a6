#pragma once
#include <string_view>

#include "screens/Screen.h"

namespace layer {

// A screen for any line of equipment whose worn and loose pieces lie in two bags. A tap on a piece opens its
// tips, with a button to put it on or take it off. A feature opens the screen through a card of its own.
struct WornAndLoose {
  static constexpr std::string_view screen = "ui/Common/WornAndLoosePanel";

  int64_t worn = 0, loose = 0;  // the two bags
  std::string_view titleKey = {};
  Callback<> back = {};
  // The screen is a tab of another one, so it has no title and no button to close it.
  bool isTab = false;
  std::string (*whyNot)(int64_t itemId) = nullptr;  // why the player can't wear one; empty: they can

  void move(int64_t uid) const;  // puts a piece on, or takes it off
};

}  // namespace layer
