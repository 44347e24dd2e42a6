#pragma once
#include "screens/Page.h"

namespace layer {

// Lets the player choose how many: a number with buttons for less, more, the least and the most. A tap on the
// number lets them type it; if they only press OK, it stays as it was.
class AmountPicker final : public Page {
 public:
  using Changed = Callback<int64_t, int64_t>;  // the new number and the old one; they may be equal

  AmountPicker(Page& owner, std::string_view path, Changed changed = {})
      : Page(owner, path), changed_(std::move(changed)) {
    turnOn(true);
  }

  // `outOfBounds` runs when the player asks for a number beyond the bounds: true above them, false below.
  // `types` runs when they begin to type.
  void follow(Callback<bool> outOfBounds, Callback<> types = {}) {
    outOfBounds_ = std::move(outOfBounds);
    types_ = std::move(types);
  }

  void init(int64_t value, int64_t min, int64_t max, int64_t unit = 1);  // unit: the step of less and more
  int64_t value() const { return value_; }

  // Both take any number, whatever the bounds are.
  void setQuietly(int64_t value);  // doesn't call `changed`
  void changeTo(int64_t value);    // as if the player had changed it

  void setBounds(int64_t min, int64_t max);  // doesn't call `changed`

 private:
  Controls controls() override;
  int64_t bounded(int64_t value) const { return std::min(std::max(value, min_), max_); }
  void changeWithinBounds(int64_t value);
  void letPlayerType();

  Changed changed_;
  Callback<bool> outOfBounds_;
  Callback<> types_;
  int64_t value_ = 0, min_ = 0, max_ = 0, unit_ = 1;
  bool isTyped_ = false;
};

}  // namespace layer
