#pragma once
#include <cstdint>

namespace layer::host {

// Frees memory that nobody uses, and returns how many kilobytes are still in use.
int64_t ReleaseMemory();

}  // namespace layer::host
