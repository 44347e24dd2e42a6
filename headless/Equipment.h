#pragma once
#include <set>

#include "host/Equipment.h"
#include "host/PropertiesCalculatorHost.h"

namespace layer::headless {

// The figures that the host gives for every piece of equipment.
struct Equipment {
  PropertiesCalculatorHost::BaseValues baseValues;
  std::optional<EquipProps> starProps;
  std::map<int64_t, int64_t> maxGrades, maxStars;  // by item
  std::map<int64_t, std::map<int64_t, int64_t>> parts;
  std::set<int64_t> worn;  // the items on the player's figure
};
Equipment& equipment();

}  // namespace layer::headless
