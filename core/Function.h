#pragma once
#include <concepts>
#include <type_traits>

#include "core/SharedHandle.h"

namespace layer {

template <class Signature>
class Function;

template <class F, class... A>
concept CalledWith = requires(F& f) { f(std::declval<A>()...); };
// A callable without parameters suits, too: it ignores the arguments.
template <class F, class... A>
concept Suits = CalledWith<F, A...> || CalledWith<F>;

[[noreturn]] void throwEmptyCall();

// Holds any callable with this signature, or without parameters. It replaces std::function, and compiles in a
// fraction of the time, since each callable costs two small functions. Copies share one callable.
template <class R, class... A>
class Function<R(A...)> : public SharedHandle {
 public:
  Function() = default;
  Function(std::nullptr_t) {}
  template <Suits<A...> F>
  requires(!std::is_base_of_v<Function, F>)
  Function(F f) {
    if constexpr (std::is_pointer_v<F> || requires { f.operator bool(); })
      if (!f) return;  // an empty function or a null pointer: this stays empty
    held_ = new Of<F>{{{&Of<F>::end}, &Of<F>::run}, std::move(f)};
  }

  R operator()(A... arguments) const {
    if (!held_) throwEmptyCall();
    return static_cast<Callable*>(held_)->run(held_, static_cast<A>(arguments)...);
  }

 private:
  struct Callable : Held {
    R (*run)(Held*, A...);
  };
  template <class F>
  struct Of : Callable {
    F callable;

    static R run(Held* held, A... arguments) {
      F& callable = static_cast<Of*>(held)->callable;
      if constexpr (CalledWith<F, A...>) return static_cast<R>(callable(static_cast<A>(arguments)...));
      else return static_cast<R>(callable());
    }
    static void end(Held* held) { delete static_cast<Of*>(held); }
  };
};

}  // namespace layer
