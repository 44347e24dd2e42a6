#pragma once
#include <algorithm>
#include <functional>

#include "core/List.h"

namespace layer {

// Rows that stay where the player has seen them, though the list is sorted anew, as what was bought goes to its
// end: the next press in the same place would buy what has moved there. New ones come last.
class KeptOrder {
 public:
  void forget() { ids_.clear(); }  // the rows then stand as they are given
  template <class T, class Id>
  List<T> of(List<T> rows, Id id) {
    std::ranges::stable_sort(
        rows, {}, [&](const T& row) { return std::ranges::find(ids_, std::invoke(id, row)); });
    ids_.clear();
    for (const T& row : rows) ids_.push_back(std::invoke(id, row));
    return rows;
  }

 private:
  List<int64_t> ids_;
};

}  // namespace layer
