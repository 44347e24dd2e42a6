/*
 * Returns free heap memory to the system and tells the KiB still allocated, separately mapped
 * blocks included.
 */
#include "host/Memory.h"

#include <malloc.h>

namespace layer {

int64_t host::ReleaseMemory() {
  malloc_trim(0);
  auto memory = mallinfo2();
  return static_cast<int64_t>((memory.uordblks + memory.hblkhd) / 1024);
}

}  // namespace layer
