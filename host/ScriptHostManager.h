#pragma once
#include <cstdint>

// What the layer asks its host about the device.
namespace layer::ScriptHostManager {

int64_t DayOfWeek();  // 0: Sunday, 6: Saturday

}  // namespace layer::ScriptHostManager
