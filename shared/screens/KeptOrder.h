#pragma once
#include <algorithm>
#include <functional>

#include "core/List.h"

namespace layer {

// Keeps the rows of a list where the player has seen them, and puts new ones last. If what was bought moved
// to the end at once, the next press in the same place would buy another thing.
class KeptOrder {
 public:
  void forget() { ids_.clear(); }  // the next rows keep the order in which they are given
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
