#pragma once
#include <string_view>

#include "screens/Screen.h"

namespace layer {

// The pieces of a line that the player wears, and the others, in two bags. A tap tells of a piece, which goes from
// one of them into the other. A feature opens it through a card of its own.
struct WornAndLoose {
  static constexpr std::string_view screen = "ui/Common/WornAndLoosePanel";

  int64_t worn = 0, loose = 0;
  std::string_view titleKey = {};
  Callback<> back = {};
  bool isTab = false;                               // the screen around it has the way out
  std::string (*whyNot)(int64_t itemId) = nullptr;  // why the player can't wear one; empty: they can

  void move(int64_t uid) const;
};

}  // namespace layer
