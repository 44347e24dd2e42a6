#pragma once
#include <cstdint>
#include <initializer_list>

#include "core/List.h"

namespace layer {

// Attributes with their values, by the attribute's id. An attribute that isn't in the list has the value 0.
class PropertyList {
 public:
  struct Property {
    int64_t id;
    double value;
    bool operator==(const Property&) const = default;
  };
  using const_iterator = const Property*;

  PropertyList() = default;
  PropertyList(std::initializer_list<Property> properties);

  double operator[](int64_t id) const;
  void set(int64_t id, double value) { of(id) = value; }
  void add(int64_t id, double value) { of(id) += value; }
  void add(const PropertyList& other);
  // Adds rows of (id, value), as tables have them. `share` is in 1/10000: 5000 adds half of each value.
  void addRows(const List<List<int64_t>>& rows, double share = 10000);

  const_iterator begin() const { return properties_.begin(); }  // ids ascend
  const_iterator end() const { return properties_.end(); }
  int64_t size() const { return properties_.size(); }
  bool empty() const { return properties_.empty(); }
  bool operator==(const PropertyList&) const = default;

 private:
  const_iterator place(int64_t id) const;
  double& of(int64_t id);

  List<Property> properties_;
};

}  // namespace layer
