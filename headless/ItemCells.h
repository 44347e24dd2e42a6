#pragma once
#include <cstdint>

namespace layer::headless {

int64_t itemCells();  // handed out and not given back

}  // namespace layer::headless
