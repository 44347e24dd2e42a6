/*
 * Keeps the rules of each declared kind and looks them up by type number; the first match wins.
 */
#include "features/promotions/ActivityKind.h"

namespace layer {

ActivityKind::ActivityKind(const Definition& definition, std::source_location at)
    : Registered(at), definition(definition) {}

const ActivityKind::Definition& ActivityKind::of(int64_t type) {
  // Static, because callers get a reference to it.
  static constexpr Definition nothing;
  for (const ActivityKind* kind : all())
    if (kind->definition.type == type) return kind->definition;
  return nothing;
}

}  // namespace layer
