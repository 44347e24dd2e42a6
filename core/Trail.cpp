/*
 * Walks from the innermost living trail outwards and writes one line for each.
 */
#include "core/Trail.h"

namespace layer {

std::string Trail::text() {
  std::string text;
  for (const Trail* trail = innermost_; trail; trail = trail->outer_)
    text.append("in ").append(trail->doing_).append(" ").append(trail->what_) += '\n';
  return text;
}

}  // namespace layer
