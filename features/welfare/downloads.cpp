/*
 * Writes bytes as megabytes: 1572864 bytes with one decimal give 1.5, without a unit.
 */
#include "features/welfare/downloads.h"

#include <cstdio>

namespace layer {

std::string downloads::inMegabytes(int64_t bytes, int64_t decimals) {
  char text[32];
  std::snprintf(text, sizeof text, "%.*f", int(decimals), double(bytes) / double(megabyte));
  return text;
}

}  // namespace layer
