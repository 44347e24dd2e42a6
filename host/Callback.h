#pragma once
#include <concepts>
#include <functional>
#include <memory>

#include "core/guarded.h"

// What the layer hands the host to call later. It never throws: a failure is logged and ends there.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class F>
  requires(std::invocable<F&, A...> || std::invocable<F&>) &&
      (!std::derived_from<F, Callback>)Callback(F call) {
    if constexpr (requires { call.operator bool(); })
      if (!call) return;  // a function that isn't there
    std::function<void(A...)> function;
    if constexpr (std::invocable<F&, A...>) function = std::move(call);
    else function = [call = std::move(call)](A...) mutable { call(); };  // one that asks for no details
    if (function) function_ = std::make_shared<const std::function<void(A...)>>(std::move(function));
  }

  explicit operator bool() const { return bool(function_); }
  void operator()(A... arguments) const noexcept {
    if (!function_) return;
    auto alive = function_;  // it may replace itself
    guarded([&] { (*alive)(arguments...); });
  }

 private:
  std::shared_ptr<const std::function<void(A...)>> function_;
};
