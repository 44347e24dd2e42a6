#pragma once
#include <cstdint>

namespace layer::host {

int64_t ReleaseMemory();  // gives back what nobody uses; answers what is in use, in kilobytes

}  // namespace layer::host
