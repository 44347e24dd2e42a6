#pragma once
#include <cstdint>

namespace layer::headless {

int64_t itemCellCount();  // handed out and not given back

}  // namespace layer::headless
