#pragma once
#include <cstdint>
#include <map>

#include "core/List.h"

namespace layer::ConfigIndex {

// The ids of the shops of the types 1 to 3, by their type and their page (Paging1).
struct Shops {
  std::map<int64_t, std::map<int64_t, List<int64_t>>> shopsByType;
  int64_t mostShopsOnPage = 0;  // on a page of type 1
};
const Shops& shops();

}  // namespace layer::ConfigIndex
