#include "features/promotions/ActivityKind.h"

namespace layer {

ActivityKind::ActivityKind(const Told& told, std::source_location at) : Listed(at), told(told) {}

const ActivityKind::Told& ActivityKind::of(int64_t type) {
  static constexpr Told nothing;
  for (const ActivityKind* kind : all())
    if (kind->told.type == type) return kind->told;
  return nothing;
}

}  // namespace layer
