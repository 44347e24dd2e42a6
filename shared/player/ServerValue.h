#pragma once
#include "config/VariantDef.h"

namespace layer {

// A value that the server keeps by number, as it told it last; 0 before that. Whoever reads one names it:
//
//   constexpr ServerValue entriesToday{Variant_Type_DynamicPlayer, 63};
//   constexpr ServerValue praised{Variant_Type_DynamicPlayer, 26, 3, 3};  // only these bits, the first and the last
//   if (entriesToday() < 3) ...
//
// HearsVariants tells when one comes.
struct ServerValue {
  Variant_Type type;
  int64_t index;
  int64_t firstBit = 0, lastBit = 63;

  int64_t operator()() const;
};

}  // namespace layer
