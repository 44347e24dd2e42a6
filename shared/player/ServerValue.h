#pragma once
#include "config/ServerValueKind.h"

namespace layer {

// A value that the server keeps by number, as it was told last; 0 before that. A feature names those that it
// reads:
//
//   constexpr ServerValue entriesToday{valueOfToday, 63};
//   constexpr ServerValue praised{valueOfToday, 26, 3, 3};  // only the bits from 3 to 3
//   if (entriesToday() < 3) ...
//
// HearsServerValue runs a call whenever the server tells it.
struct ServerValue {
  ServerValueKind type;
  int64_t index;
  int64_t firstBit = 0, lastBit = 63;

  int64_t operator()() const;
};

}  // namespace layer
