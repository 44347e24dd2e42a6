#pragma once
#include <cstdint>

namespace host {

int64_t ReleaseMemory();  // gives back what nobody uses; answers what is in use, in kilobytes

}  // namespace host
