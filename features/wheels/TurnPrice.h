#pragma once
#include <optional>

#include "schema/WheelManager.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

struct WayBack;

// What a turn of a wheel costs: tickets, money or both. If there are two prices, but not `both`, the player
// pays tickets, and money for those that they lack.
struct TurnPrice {
  std::optional<Cost> ticket = {}, money = {};
  bool both = false;
  bool operator==(const TurnPrice&) const = default;

  static TurnPrice of(const msg::RouletteRecord& wheel);
  std::string text() const;  // with the items' icons in it
  // The player pays for these turns, or is led to where they get what they lack. Before money buys missing
  // tickets they are asked, unless they wanted to hear no more of it that day.
  struct Mark {
    std::string_view name;
    // The mark is kept by the day of the month (shared/player/DayMarks.h). While it is set, only the server
    // checks whether the player can pay for missing tickets.
    bool byDayOfMonth = false;
  };
  void pay(int64_t turns, const Mark& asksNoMore, Callback<> paid, const WayBack& around) const;
};

}  // namespace layer
