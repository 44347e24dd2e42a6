#pragma once
#include <utility>

#include "core/Function.h"
#include "core/guarded.h"

namespace layer {

// Something that lasts as long as this object, such as hearing an event. `end` is the function that ends it.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(Function<void()> end) : end_(std::move(end)) {}
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    end();
    end_ = std::exchange(other.end_, nullptr);
    return *this;
  }
  ~Subscription() { end(); }
  void end() {
    if (auto last = std::exchange(end_, nullptr)) guarded(last);  // logs errors: destructors call this
  }
  explicit operator bool() const { return bool(end_); }

 private:
  Function<void()> end_;
};

}  // namespace layer
