#pragma once
#include <concepts>

#include "core/Function.h"
#include "host/Callback.h"

// What opens a screen again once the player comes back from elsewhere. It runs when the screen is gone: one
// that has to tell where the player was answers with it instead, and is asked before it closes.
class Reopening {
 public:
  Reopening() = default;
  template <class F>
  requires(!std::same_as<F, Reopening>) Reopening(F open) {
    if constexpr (requires { Callback<>(open()); }) ask_ = std::move(open);
    else ask_ = [open = Callback<>(std::move(open))] { return open; };
  }
  Callback<> operator()() const { return ask_ ? ask_() : Callback<>(); }

 private:
  Function<Callback<>()> ask_;
};
