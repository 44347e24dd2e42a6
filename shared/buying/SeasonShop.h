#pragma once
#include "core/Registered.h"

namespace layer {

// A shop that is another one each season, while the catalogue has one row for all of them. Its feature tells it.
struct SeasonShop : Registered<SeasonShop> {
  SeasonShop(
      int64_t id, int64_t (*now)(), bool (*isOneOfThem)(int64_t shopId),
      std::source_location at = std::source_location::current())
      : Registered(at), id(id), now(now), isOneOfThem(isOneOfThem) {}

  const int64_t id;  // in the catalogue, and to whoever opens it
  int64_t (*const now)();
  bool (*const isOneOfThem)(int64_t shopId);
};

}  // namespace layer
