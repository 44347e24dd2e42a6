#pragma once
#include <set>

#include "host/Equipment.h"
#include "host/PropertiesCalculatorHost.h"

namespace layer::headless {

// What the host answers about equipment. The first two values are the same for every piece.
struct Equipment {
  PropertiesCalculatorHost::BaseValues baseValues;
  std::optional<EquipProps> starProps;
  std::map<int64_t, int64_t> maxGrades, maxStars;       // by the item's id
  std::map<int64_t, std::map<int64_t, int64_t>> parts;  // what taking an item apart gives
  std::set<int64_t> worn;                               // the items that the player's figure wears
};
Equipment& equipment();

}  // namespace layer::headless
