/*
 * Lets the player set a number with steps, jumps to either end, or a number pad. Presses end in
 * changeTo(), which redraws and reports the new and the old value, while init(), setBounds() and
 * setQuietly() change the value without a report.
 */
#include "shared/screens/MiniNumberPad.h"

#include "core/helper.h"
#include "screens/Rests.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

Controls MiniNumberPad::controls() {
  return {
      {"Text", says(&MiniNumberPad::value), press(&MiniNumberPad::type), onlyCounts()},
      {"minusBtn", press([this] { take(math::difference(value_, unit_)); }), onlyCounts()},
      {"addBtn", press([this] { take(math::sum(value_, unit_)); }), onlyCounts()},
      {"minBtn", press([this] { changeTo(min_); }), onlyCounts()},
      {"maxBtn", press([this] { changeTo(max_); }), onlyCounts()},
  };
}

void MiniNumberPad::init(int64_t value, int64_t min, int64_t max, int64_t unit) {
  value_ = value;
  unit_ = unit;
  setBounds(min, max);
}
// A value outside the new bounds is pulled to the nearer one, and the owner isn't told.
void MiniNumberPad::setBounds(int64_t min, int64_t max) {
  min_ = min;
  max_ = max;
  setQuietly(bounded(value_));
}
void MiniNumberPad::setQuietly(int64_t value) {
  value_ = value;
  redraw();
}

void MiniNumberPad::changeTo(int64_t value) {
  int64_t before = std::exchange(value_, value);
  redraw();
  changed_(value, before);
}

// With bounds of 1 to 10, 12 reports true for too high and becomes 10; 0 reports false and becomes
// 1.
void MiniNumberPad::take(int64_t value) {
  if (value != bounded(value)) outOfBounds_(value > max_);
  changeTo(bounded(value));
}

void MiniNumberPad::type() {
  types_();
  isTyped_ = false;
  auto typed = whileHere([this](int64_t value) {  // so far: it may still lie below the least
    isTyped_ = true;
    changeTo(value);
  });
  // A pad that is submitted before anything was typed leaves the value as it was.
  auto submitted = whileHere([this](int64_t value) {
    if (isTyped_) take(value);
  });
  CommonNotice::openNumberPad(child("Text"), typed, submitted, 0, max_);
}

}  // namespace layer
