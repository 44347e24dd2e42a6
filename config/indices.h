#pragma once
#include <cstdint>
#include <map>
#include <string_view>
#include <unordered_map>

#include "core/List.h"

// Config tables sorted by what features look them up by. Each is built when it is first asked for.
namespace layer::ConfigSplit {

struct Fashions {
  std::map<int64_t, std::map<int64_t, std::map<int64_t, int64_t>>> Career2Suit;  // by suit and detailed type
  std::map<int64_t, List<int64_t>> Career2FashionList;  // the first two types of each suit
  std::unordered_map<int64_t, int64_t> Fragment2Fashion, Fashion2Fragment;
};
const Fashions& fashions();

struct Window {
  int64_t startTime, endTime;  // seconds of the day
};
const List<Window>& escortWindows();

}  // namespace layer::ConfigSplit
