#pragma once

namespace layer {

template <class Signature>
class Delegate;

// A function and the object that it is called with, in two pointers. It owns neither, so connecting one
// allocates nothing, and the object has to outlive it. Two are equal if they call the same function with the
// same object.
template <class R, class... A>
class Delegate<R(A...)> {
 public:
  using Call = R (*)(void*, A...);

  constexpr Delegate() = default;
  constexpr Delegate(void* target, Call call) : target_(target), call_(call) {}
  Delegate(R (*function)(A...))
      : target_(reinterpret_cast<void*>(function)),
        call_([](void* f, A... a) -> R { return reinterpret_cast<R (*)(A...)>(f)(static_cast<A>(a)...); }) {}

  template <auto Method, class T>
  static Delegate to(T& object) {
    return {
        &object, [](void* o, A... a) -> R { return (static_cast<T*>(o)->*Method)(static_cast<A>(a)...); }};
  }

  // Calls this very callable, not a copy: it has to outlive the delegate.
  template <class F>
  static Delegate of(F& callable) {
    return {const_cast<void*>(static_cast<const void*>(&callable)), [](void* f, A... a) -> R {
              return (*static_cast<F*>(f))(static_cast<A>(a)...);
            }};
  }

  explicit operator bool() const { return call_; }
  R operator()(A... a) const { return call_(target_, static_cast<A>(a)...); }
  bool operator==(const Delegate&) const = default;

 private:
  void* target_ = nullptr;
  Call call_ = nullptr;
};

}  // namespace layer
