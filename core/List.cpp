#include "core/List.h"

namespace layer {

void throwPastTheEnd(int64_t index, int64_t size) {
  throw std::out_of_range("entry " + std::to_string(index) + " of a list of " + std::to_string(size));
}

}  // namespace layer
