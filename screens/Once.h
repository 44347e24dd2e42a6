#pragma once
#include <memory>
#include <utility>

namespace layer {

// For what a screen is handed to do once, as it opens. If it has to open anew when the player comes back, it
// is handed the same again, but that is done already:
//
//   struct Opened { int64_t tab = 0; Once<bool> fights = {}; };
//   void Show(const Opened& opened) { if (opened.fights.take()) fight(); }
template <class T>
class Once {
 public:
  Once() = default;
  Once(T value) : value_(std::make_shared<T>(std::move(value))) {}

  // Gives the value the first time; from then on this and all its copies are empty.
  T take() const { return value_ ? std::exchange(*value_, T()) : T(); }

 private:
  std::shared_ptr<T> value_;
};

}  // namespace layer
