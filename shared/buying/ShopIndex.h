#pragma once
#include <cstdint>
#include <map>

#include "core/List.h"

namespace layer::ConfigIndex {

// All shops, sorted when they are first asked for.
struct Shops {
  std::map<int64_t, std::map<int64_t, List<int64_t>>> shopsByType;  // by type, 1 to 3, and first-level page
  int64_t mostShopsOnPage = 0;                                      // of type 1
};
const Shops& shops();

}  // namespace layer::ConfigIndex
