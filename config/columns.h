#pragma once
#include <algorithm>
#include <array>
#include <ranges>

#include "core/List.h"

namespace layer {

// Names the numbers that a row of a table holds:
//
//   const auto [item, count] = columns<2>(row.Price);
//   for (const auto& [career, item, count] : rowsOf<3>(row.Award)) ...
//
// columns throws if the row is too short.
template <size_t count, class T>
std::array<T, count> columns(const List<T>& row) {
  if (row.size() < int64_t{count}) throwPastTheEnd(row.size(), row.size());
  std::array<T, count> numbers;
  std::copy_n(row.begin(), count, numbers.begin());
  return numbers;
}

// rowsOf passes over rows that are too short. Don't use it for prices and conditions: a damaged one would
// count as free or fulfilled.
template <size_t count, class T>
auto rowsOf(const List<List<T>>& rows) {
  return rows | std::views::filter([](const List<T>& row) { return row.size() >= int64_t{count}; }) |
         std::views::transform([](const List<T>& row) { return columns<count>(row); });
}
template <size_t count, class T>
void rowsOf(const List<List<T>>&& passing) = delete;  // a temporary list would be gone before the loop runs

}  // namespace layer
