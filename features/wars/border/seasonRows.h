#pragma once
#include "features/wars/border/BorderInvasionManager.h"

// Tables of rewards have rows for several seasons and levels of the world. Within a season they are sorted,
// so the last row that isn't above a limit is the one that counts.
namespace layer::BorderInvasionManager {

// The last value in this column that isn't above the limit, among the rows of this season.
template <class Row>
int64_t lastUpTo(int64_t limit, const List<Row>& rows, int64_t Row::* column, int64_t otherwise = 0) {
  int64_t last = otherwise;
  for (const Row& row : rows)
    if (row.Season == season().ofRewards() && row.*column <= limit) last = row.*column;
  return last;
}

// The rows for this season and its level of the world.
template <class Row>
List<Row> ofSeason(const List<Row>& rows) {
  const int64_t level = lastUpTo(season().worldLevel, rows, &Row::WorldLevel);
  List<Row> all;
  for (const Row& row : rows)
    if (row.Season == season().ofRewards() && row.WorldLevel == level) all.push_back(row);
  return all;
}

}  // namespace layer::BorderInvasionManager
