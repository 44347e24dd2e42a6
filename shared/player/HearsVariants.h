#pragma once
#include "config/VariantDef.h"
#include "core/Listed.h"
#include "host/Callback.h"
#include "shared/player/ServerValue.h"

namespace layer {

// Hears a value that the server keeps by number, each time when it comes and once it is kept:
//
//   const HearsVariants pets{Variant_Type_FixedPlayer, 134, [](int64_t pet) { battleChanged(pet); }};
//   const HearsVariants entries{entriesToday, redraw};  // a ServerValue; it hears the whole number
class HearsVariants : public Listed<HearsVariants> {
 public:
  enum When { always, updates, fullSets };  // some changed, or all of them are told, as at login

  HearsVariants(
      Variant_Type type, int64_t index, Callback<int64_t> hears, When when = always,
      std::source_location at = std::source_location::current());
  HearsVariants(
      const ServerValue& value, Callback<int64_t> hears, When when = always,
      std::source_location at = std::source_location::current())
      : HearsVariants(value.type, value.index, std::move(hears), when, at) {}

  const Variant_Type type;
  const int64_t index;
  const Callback<int64_t> hears;
  const When when;
};

}  // namespace layer
