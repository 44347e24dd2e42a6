#pragma once
#include "core/Registered.h"

namespace layer {

// A shop with another id in each season, while the table of shops has one row for all
// seasons. Its feature declares it.
struct SeasonShop : Registered<SeasonShop> {
  SeasonShop(
      int64_t id, int64_t (*now)(), bool (*isOneOfThem)(int64_t shopId),
      std::source_location at = std::source_location::current())
      : Registered(at), id(id), now(now), isOneOfThem(isOneOfThem) {}

  const int64_t id;        // of that row; whoever opens the shop uses it, too
  int64_t (*const now)();  // the id of this season's shop, which the server knows
  bool (*const isOneOfThem)(int64_t shopId);
};

}  // namespace layer
