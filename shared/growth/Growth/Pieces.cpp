/*
 * Reads a bag's size from the config table; a bag without a row gets 200.
 */
#include "shared/growth/Growth/Pieces.h"

#include "schema/Seals.h"

namespace layer {

int64_t capacityOf(int64_t bag) {
  constexpr int64_t usual = 200;
  const auto row = BagLimitData.Get(bag);
  return row ? row->NumBase : usual;
}

}  // namespace layer
