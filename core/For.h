#pragma once
#include <utility>

namespace layer {

// A variable has another value for as long as this lives.
template <class T>
struct For {
  T& where;
  T before;
  For(T& where, T value) : where(where), before(std::exchange(where, value)) {}
  For(const For&) = delete;
  ~For() { where = before; }
};

}  // namespace layer
