#pragma once
#include "host/PropertiesCalculatorHost.h"

namespace headless {

// The figures that the host gives for every piece of equipment.
struct Equipment {
  PropertiesCalculatorHost::BaseValues baseValues;
  std::optional<EquipProps> starProps;
};
Equipment& equipment();

}  // namespace headless
