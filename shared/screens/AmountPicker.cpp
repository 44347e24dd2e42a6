#include "shared/screens/AmountPicker.h"

#include "core/textAndNumbers.h"
#include "screens/restingButtons.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

Controls AmountPicker::controls() {
  return {
      {"Text", says(&AmountPicker::value), press(&AmountPicker::type), onlyCounts()},
      {"minusBtn", press([this] { take(math::difference(value_, unit_)); }), onlyCounts()},
      {"addBtn", press([this] { take(math::sum(value_, unit_)); }), onlyCounts()},
      {"minBtn", press([this] { changeTo(min_); }), onlyCounts()},
      {"maxBtn", press([this] { changeTo(max_); }), onlyCounts()},
  };
}

void AmountPicker::init(int64_t value, int64_t min, int64_t max, int64_t unit) {
  value_ = value;
  unit_ = unit;
  setBounds(min, max);
}
void AmountPicker::setBounds(int64_t min, int64_t max) {
  min_ = min;
  max_ = max;
  setQuietly(bounded(value_));
}
void AmountPicker::setQuietly(int64_t value) {
  value_ = value;
  redraw();
}

void AmountPicker::changeTo(int64_t value) {
  int64_t before = std::exchange(value_, value);
  redraw();
  changed_(value, before);
}

void AmountPicker::take(int64_t value) {
  if (value != bounded(value)) outOfBounds_(value > max_);
  changeTo(bounded(value));
}

void AmountPicker::type() {
  types_();
  isTyped_ = false;
  auto typed = whileHere([this](int64_t value) {  // so far: it may still lie below the least
    isTyped_ = true;
    changeTo(value);
  });
  auto submitted = whileHere([this](int64_t value) {
    if (isTyped_) take(value);
  });
  CommonNotice::openNumberPad(child("Text"), typed, submitted, 0, max_);
}

}  // namespace layer
