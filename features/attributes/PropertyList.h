/*
 * Holds attribute values in a vector that is sorted by id, with each id at most once. Reading
 * finds the place by binary search; set() and add() go through of(), which inserts a missing id at
 * that same place and so keeps the order. Comparison relies on this order, since it goes entry by
 * entry.
 */
#pragma once
#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <vector>

#include "core/List.h"

// Attributes with their values, by id. One that isn't there counts as 0.
class PropertyList {
 public:
  struct Property {
    int64_t id;
    double value;
    bool operator==(const Property&) const = default;
  };
  using const_iterator = std::vector<Property>::const_iterator;

  PropertyList() = default;
  // Repeated ids add up: {1, 5} and {1, 3} give 8 for id 1.
  PropertyList(std::initializer_list<Property> properties) {
    for (const Property& property : properties) add(property.id, property.value);
  }

  // Reading a missing id doesn't insert it.
  double operator[](int64_t id) const {
    auto at = place(id);
    return at != end() && at->id == id ? at->value : 0;
  }
  void set(int64_t id, double value) { of(id) = value; }
  void add(int64_t id, double value) { of(id) += value; }
  // A list can be added to itself: its ids are all there, so nothing is inserted while the loop
  // runs.
  void add(const PropertyList& other) {
    for (const Property& property : other) add(property.id, property.value);
  }
  // A row [3, 200] with a share of 0.5 adds 100 to id 3. Rows with fewer than two numbers are
  // skipped.
  void addRows(const List<List<int64_t>>& rows, double share = 1) {  // [[id, value]], as tables tell them
    for (const auto& row : rows)
      if (row.size() > 1) add(row[0], static_cast<double>(row[1]) * share);
  }

  const_iterator begin() const { return properties_.begin(); }  // ids ascend
  const_iterator end() const { return properties_.end(); }
  int64_t size() const { return static_cast<int64_t>(properties_.size()); }
  bool empty() const { return properties_.empty(); }
  bool operator==(const PropertyList&) const = default;

 private:
  const_iterator place(int64_t id) const {
    return std::lower_bound(begin(), end(), id, [](const Property& p, int64_t id) { return p.id < id; });
  }
  // The reference holds only until the next insertion. A new entry stays even if its value remains
  // 0, and then counts in size() and in comparisons.
  double& of(int64_t id) {
    auto at = properties_.begin() + (place(id) - begin());
    if (at == properties_.end() || at->id != id) at = properties_.insert(at, {id, 0});
    return at->value;
  }

  std::vector<Property> properties_;
};
