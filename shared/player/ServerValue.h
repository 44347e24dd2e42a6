#pragma once
#include "config/ServerValueKind.h"

namespace layer {

// A value that the server keeps by number, as it told it last; 0 before that. Whoever reads one names it:
//
//   constexpr ServerValue entriesToday{valueOfToday, 63};
//   constexpr ServerValue praised{valueOfToday, 26, 3, 3};  // only these bits, the first and the last
//   if (entriesToday() < 3) ...
//
// HearsServerValue tells when one comes.
struct ServerValue {
  ServerValueKind type;
  int64_t index;
  int64_t firstBit = 0, lastBit = 63;

  int64_t operator()() const;
};

}  // namespace layer
