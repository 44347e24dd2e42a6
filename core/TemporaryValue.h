#pragma once
#include <utility>

namespace layer {

// Gives a variable another value, and its earlier one back when this object is destroyed.
template <class T>
struct TemporaryValue {
  T& where;
  T before;
  TemporaryValue(T& where, T value) : where(where), before(std::exchange(where, value)) {}
  TemporaryValue(const TemporaryValue&) = delete;
  ~TemporaryValue() { where = before; }
};

}  // namespace layer
