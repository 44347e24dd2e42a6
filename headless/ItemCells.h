#pragma once
#include <cstdint>

namespace headless {

int64_t itemCells();  // handed out and not given back

}  // namespace headless
