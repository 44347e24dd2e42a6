#pragma once
#include <cstdint>

// The host of the layer itself.
namespace layer::ScriptHostManager {

int64_t DayOfWeek();  // on the device: 0 on Sunday, 6 on Saturday

}  // namespace layer::ScriptHostManager
