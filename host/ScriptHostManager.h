#pragma once
#include <cstdint>

// What the layer asks its host about the day.
namespace layer::ScriptHostManager {

// 0: Sunday, 6: Saturday. By timer::time(), as the layer's midnight is: the device's clock may be wrong.
int64_t DayOfWeek();

}  // namespace layer::ScriptHostManager
