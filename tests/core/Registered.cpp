/*
 * Checks that entries which register themselves are listed by their order number first and then by
 * source, shared sources ahead of features, whatever the order of their definitions.
 */
#include "core/Registered.h"

#include <gtest/gtest.h>

#include <string>

using namespace layer;

namespace {

struct Tower : Registered<Tower> {
  // As a default argument, at is evaluated where a Tower is defined and so names that place, not
  // this constructor.
  explicit Tower(
      std::string name, int64_t order = 0, std::source_location at = std::source_location::current())
      : Registered(at, order), name(std::move(name)) {}
  const std::string name;
};

TEST(RegisteredEntries, PutTheGroundAheadOfFeatures) {
  std::string all;
  for (const Tower* tower : Tower::all()) all += tower->name;
  EXPECT_EQ(all, "told bag day arena");
}

// #line makes these look as if they stood in other sources.
#line 1 "features/arenas/arena.cpp"
const Tower arena{" arena"};
#line 1 "shared/start/day.cpp"
const Tower day{" day"}, told{"told", -1};
#line 1 "shared/bag/bag.cpp"
const Tower bag{" bag"};

}  // namespace
