#pragma once
#include "screens/Page.h"

namespace layer {

// How many: a number with buttons for less, more, the least and the most. A tap on the number lets the player
// type it; one who leaves without a digit keeps the number.
class AmountPicker final : public Page {
 public:
  using Changed = Callback<int64_t, int64_t>;  // the number, and what it was; they may be equal

  AmountPicker(Page& owner, std::string_view path, Changed changed = {})
      : Page(owner, path), changed_(std::move(changed)) {
    turnOn(true);
  }

  // For a screen that says why a number isn't taken: it hears whether that was above the bounds. Typing is
  // told as it begins.
  void follow(Callback<bool> outOfBounds, Callback<> types = {}) {
    outOfBounds_ = std::move(outOfBounds);
    types_ = std::move(types);
  }

  void init(int64_t value, int64_t min, int64_t max, int64_t unit = 1);  // unit: the step of less and more
  int64_t value() const { return value_; }

  // Whatever the bounds are.
  void setQuietly(int64_t value);  // tells nobody
  void changeTo(int64_t value);    // as when the player changes it

  void setBounds(int64_t min, int64_t max);  // tells nobody

 private:
  Controls controls() override;
  int64_t bounded(int64_t value) const { return std::min(std::max(value, min_), max_); }
  void changeWithinBounds(int64_t value);  // within the bounds
  void letPlayerType();

  Changed changed_;
  Callback<bool> outOfBounds_;
  Callback<> types_;
  int64_t value_ = 0, min_ = 0, max_ = 0, unit_ = 1;
  bool isTyped_ = false;
};

}  // namespace layer
