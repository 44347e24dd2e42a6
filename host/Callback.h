#pragma once
#include "core/Function.h"
#include "core/guarded.h"

namespace layer {

// A function that the layer hands the host to call later. It never throws: a failure is logged. Only the
// thread on which the layer runs may use it, or even copy it.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <Suits<A...> F>
  requires(!std::is_base_of_v<Callback, F>)
  Callback(F call) : function_(std::move(call)) {}

  explicit operator bool() const { return bool(function_); }
  void operator()(A... arguments) const noexcept {
    if (!function_) return;
    auto alive = function_;  // the call may replace this callback
    try {
      alive(static_cast<A>(arguments)...);
    } catch (...) {
      logHandlerFailure();
    }
  }

 private:
  Function<void(A...)> function_;
};

}  // namespace layer
