#pragma once
#include "features/wars/border/BorderInvasionManager.h"

// Awards have rows for several seasons and levels of the world, which rise from row to row.
namespace layer::BorderInvasionManager {

// What holds of that column in this season: its last value up to the limit.
template <class Row>
int64_t lastUpTo(int64_t limit, const List<Row>& rows, int64_t Row::* column, int64_t otherwise = 0) {
  int64_t last = otherwise;
  for (const Row& row : rows)
    if (row.Season == season().ofRewards() && row.*column <= limit) last = row.*column;
  return last;
}

// The rows of this season, for its level of the world.
template <class Row>
List<Row> ofSeason(const List<Row>& rows) {
  const int64_t level = lastUpTo(season().worldLevel, rows, &Row::WorldLevel);
  List<Row> all;
  for (const Row& row : rows)
    if (row.Season == season().ofRewards() && row.WorldLevel == level) all.push_back(row);
  return all;
}

}  // namespace layer::BorderInvasionManager
