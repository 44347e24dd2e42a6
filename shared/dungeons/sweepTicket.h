#pragma once
#include <optional>

#include "config/columns.h"
#include "schema/DungeonManager.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

inline constexpr int64_t usualSweepTicket = 1100029;

// The tickets that sweeping one run of a dungeon takes; nothing if its row names none. An item id of
// 0 there means the usual ticket.
inline std::optional<Cost> sweepTicket(int64_t dungeonId) {
  const auto& tickets = DungeonBaseNewData.Get(dungeonId).orEmpty().CleanItem;
  if (tickets.empty()) return {};
  const auto [item, count] = columns<2>(tickets[0]);
  return Cost{item ? item : usualSweepTicket, count};
}
// The tickets for several runs, as a list for the screens that show them.
inline List<Cost> costOfSweeping(int64_t dungeonId, int64_t runs = 1) {
  const auto ticket = sweepTicket(dungeonId);
  return ticket && runs > 0 ? List<Cost>{ticket->times(runs)} : List<Cost>();
}

}  // namespace layer
