/*
 * Keeps one number that buttons, typing and the owner can change. The buttons for less and more go
 * through changeWithinBounds(), which reports a breach and clamps; changeTo() stores, redraws and
 * tells the owner without looking at the bounds.
 */
#include "shared/screens/AmountPicker.h"

#include "core/textAndNumbers.h"
#include "screens/restingButtons.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

Controls AmountPicker::controls() {
  return {
      {"Text", says(&AmountPicker::value), press(&AmountPicker::letPlayerType), onlyCounts()},
      {"minusBtn", press([this] { changeWithinBounds(math::difference(value_, unit_)); }), onlyCounts()},
      {"addBtn", press([this] { changeWithinBounds(math::sum(value_, unit_)); }), onlyCounts()},
      {"minBtn", press([this] { changeTo(min_); }), onlyCounts()},
      {"maxBtn", press([this] { changeTo(max_); }), onlyCounts()},
  };
}

void AmountPicker::init(int64_t value, int64_t min, int64_t max, int64_t unit) {
  value_ = value;
  unit_ = unit;
  setBounds(min, max);
}
// Clamps the value that is already there, so init() has to store its own first. Should max be
// below min, max wins.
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

// With 10 as the most, 12 reports true and becomes 10. The owner hears of the change even if the
// number was 10 before.
void AmountPicker::changeWithinBounds(int64_t value) {
  if (value != bounded(value)) outOfBounds_(value > max_);
  changeTo(bounded(value));
}

void AmountPicker::letPlayerType() {
  types_();
  isTyped_ = false;
  auto typed = whileHere([this](int64_t value) {  // after each digit: it may still lie below the least
    isTyped_ = true;
    changeTo(value);
  });
  // With 5 as the least, a typed 3 stands until this raises it to 5.
  auto submitted = whileHere([this](int64_t value) {
    if (isTyped_) changeWithinBounds(value);
  });
  CommonNotice::openNumberPad(child("Text"), typed, submitted, 0, max_);
}

}  // namespace layer
