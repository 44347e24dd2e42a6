#pragma once
#include <memory>
#include <utility>

namespace layer {

// What a screen does once, as it opens, in what its card hands over. Where it has to open anew for whoever comes back,
// that is done already:
//
//   struct Opened { int64_t tab = 0; Once<bool> fights = {}; };
//   void Show(const Opened& opened) { if (opened.fights.take()) fight(); }
template <class T>
class Once {
 public:
  Once() = default;
  Once(T value) : value_(std::make_shared<T>(std::move(value))) {}

  T take() const { return value_ ? std::exchange(*value_, T()) : T(); }  // then all copies are empty

 private:
  std::shared_ptr<T> value_;
};

}  // namespace layer
