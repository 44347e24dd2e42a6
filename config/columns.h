#pragma once
#include <algorithm>
#include <array>
#include <ranges>

#include "core/List.h"

namespace layer {

// Rows of numbers, as tables hold them, read by the names of what stands in them:
//
//   const auto [item, count] = columns<2>(row.Price);
//   for (const auto& [career, item, count] : rowsOf<3>(row.Award)) ...

// It throws where the row is too short.
template <size_t count, class T>
std::array<T, count> columns(const List<T>& row) {
  if (row.size() < int64_t{count}) throwPastTheEnd(row.size(), row.size());
  std::array<T, count> numbers;
  std::copy_n(row.begin(), count, numbers.begin());
  return numbers;
}

// Rows that are too short are passed over. That isn't for prices and conditions: they would cost nothing, and hold.
template <size_t count, class T>
auto rowsOf(const List<List<T>>& rows) {
  return rows | std::views::filter([](const List<T>& row) { return row.size() >= int64_t{count}; }) |
         std::views::transform([](const List<T>& row) { return columns<count>(row); });
}
template <size_t count, class T>
void rowsOf(const List<List<T>>&& passing) = delete;  // they would be gone by then

}  // namespace layer
