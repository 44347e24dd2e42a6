#include "headless/Equipment.h"

#include "core/ModuleState.h"

namespace {
ModuleState<headless::Equipment> state;
}
headless::Equipment& headless::equipment() { return *state; }

PropertiesCalculatorHost::BaseValues PropertiesCalculatorHost::GetEquipBaseValues(int64_t, int64_t, int64_t,
                                                                                  int64_t, int64_t) {
  return state->baseValues;
}
std::optional<EquipProps> PropertiesCalculatorHost::GetEquipStarProps(int64_t, int64_t, int64_t, int64_t,
                                                                      int64_t) {
  return state->starProps;
}
