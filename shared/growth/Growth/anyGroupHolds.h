#pragma once
#include <map>

#include "core/List.h"
#include "core/guarded.h"

namespace layer {

// Conditions are (group, kind, value). True if all conditions of at least one group hold. A damaged condition
// doesn't hold.
template <class Holds>
bool anyGroupHolds(const List<List<int64_t>>& conditions, Holds holds) {
  std::map<int64_t, bool> groups;
  for (const auto& condition : conditions) {
    bool& all = groups.emplace(condition.empty() ? 0 : condition[0], true).first->second;
    all = all && guarded([&] { return holds(condition[1], condition[2]); });
  }
  return std::ranges::any_of(groups, [](const auto& group) { return group.second; });
}

}  // namespace layer
