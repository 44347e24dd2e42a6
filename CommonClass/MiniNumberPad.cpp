/*
 * Holds a whole number that buttons step by a unit or move to a limit, or that is typed. Changes
 * by the player go through change(), which redraws and tells changed_; Init(), ResetMinMax() and
 * SetValue() only store and redraw.
 */
#include "CommonClass/MiniNumberPad.h"

#include "ui/Common/SharedScreens.h"

Controls MiniNumberPad::controls() {
  return {
      {"Text", says(&MiniNumberPad::value), press(&MiniNumberPad::type)},
      {"minusBtn", press([this] { change(bounded(value_ - unit_)); })},
      {"addBtn", press([this] { change(bounded(value_ + unit_)); })},
      {"minBtn", press([this] { change(min_); })},
      {"maxBtn", press([this] { change(max_); })},
  };
}

void MiniNumberPad::Init(int64_t value, int64_t min, int64_t max, int64_t unit) {
  value_ = value;
  unit_ = unit;
  ResetMinMax(min, max);
}
// Fits the present value to the new limits without telling changed_, so Init() must store its
// value first.
void MiniNumberPad::ResetMinMax(int64_t min, int64_t max) {
  min_ = min;
  max_ = max;
  SetValue(bounded(value_));
}
void MiniNumberPad::SetValue(int64_t value) {
  value_ = value;
  redraw();
}

// Doesn't compare: pressing maxBtn at the maximum still calls changed_, with both numbers equal.
void MiniNumberPad::change(int64_t value) {
  int64_t before = std::exchange(value_, value);
  redraw();
  changed_(value, before);
}

// The first callback passes numbers on unbounded, so changed_ may hear one below min_; the second
// bounds it.
void MiniNumberPad::type() {
  // What is being typed may still lie below the least.
  CommonNotice::ShowNumberPad(child("Text"), whileHere(&MiniNumberPad::change),
                              whileHere([this](int64_t typed) { change(bounded(typed)); }), 0, max_);
}
