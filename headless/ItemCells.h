#pragma once
#include <cstdint>

namespace layer::headless {

int64_t itemCellCount();  // item cells that were handed out and haven't been given back

}  // namespace layer::headless
