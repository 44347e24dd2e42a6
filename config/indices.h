#pragma once
#include <cstdint>
#include <map>
#include <string_view>
#include <unordered_map>

#include "core/List.h"

// Config tables sorted by what features look them up by. Each is built when it is first asked for.
namespace layer::ConfigIndex {

struct Fashions {
  std::map<int64_t, std::map<int64_t, std::map<int64_t, int64_t>>>
      suitsByCareer;                                  // by suit and detailed type
  std::map<int64_t, List<int64_t>> fashionsByCareer;  // the first two types of each suit
  std::unordered_map<int64_t, int64_t> fashionOfFragment, fragmentOfFashion;
};
const Fashions& fashions();

struct TimeWindow {
  int64_t startTime, endTime;  // seconds of the day
};
const List<TimeWindow>& escortWindows();

}  // namespace layer::ConfigIndex
