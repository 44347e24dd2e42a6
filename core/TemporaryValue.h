#pragma once
#include <utility>

namespace layer {

// A variable has another value for as long as this lives.
template <class T>
struct TemporaryValue {
  T& where;
  T before;
  TemporaryValue(T& where, T value) : where(where), before(std::exchange(where, value)) {}
  TemporaryValue(const TemporaryValue&) = delete;
  ~TemporaryValue() { where = before; }
};

}  // namespace layer
