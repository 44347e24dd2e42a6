#pragma once
#include <cstdint>
#include <map>
#include <string_view>
#include <unordered_map>

#include "core/List.h"

// Config tables, sorted in the way in which features look things up. Each index is built when it is first
// used.
namespace layer::ConfigIndex {

struct Fashions {
  // The id of each fashion item, by career, suit and detailed type.
  std::map<int64_t, std::map<int64_t, std::map<int64_t, int64_t>>> suitsByCareer;
  // The items of all suits, by career, but only those of the detailed types 1 and 2.
  std::map<int64_t, List<int64_t>> fashionsByCareer;
  std::unordered_map<int64_t, int64_t> fashionOfFragment, fragmentOfFashion;
};
const Fashions& fashions();

struct TimeWindow {
  int64_t startTime, endTime;  // seconds of the day
};
const List<TimeWindow>& escortWindows();

}  // namespace layer::ConfigIndex
