#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string_view>
#include <unordered_map>

#include "core/List.h"

// Config tables sorted by what features look them up by. Each is built when it is first asked for.
namespace ConfigSplit {

struct Fashions {
  List<int64_t> FashionData;                                                     // all items that are one
  std::map<int64_t, std::map<int64_t, std::map<int64_t, int64_t>>> Career2Suit;  // by suit and detailed type
  std::map<int64_t, List<int64_t>> Career2FashionList;  // the first two types of each suit
  std::unordered_map<int64_t, int64_t> Fragment2Fashion, Fashion2Fragment;
};
const Fashions& fashions();

struct Shops {
  std::map<int64_t, std::map<int64_t, List<int64_t>>> G_ShopType;  // by type, 1 to 3, and first-level page
  int64_t G_ShangDianMaxTopPage = 0;                               // most shops on one page of type 1
};
const Shops& shops();

struct DragonGods {
  std::array<List<int64_t>, 4> G_DGodType;  // of the kinds 1 to 4
  struct Place {
    int64_t kind, position;  // in the list of the kind
  };
  std::unordered_map<int64_t, Place> G_DGodIdMapping;
};
const DragonGods& dragonGods();

struct Window {
  int64_t startTime, endTime;  // seconds of the day
};
const List<Window>& G_FourSeaBiaoTime();  // of the four-sea escort

}  // namespace ConfigSplit
