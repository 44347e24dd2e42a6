/*
 * Lets the player set a number by steps, to either limit or on a number pad. Buttons and pad go
 * through RefreshValue, which tells changed_, while Init, ResetMinMax and SetValue only redraw.
 */
#include "screens/MiniNumberPad.h"

#include "core/helper.h"
#include "shared/screens/SharedScreens.h"

Controls MiniNumberPad::controls() {
  return {
      {"Text", says(&MiniNumberPad::value), press(&MiniNumberPad::type)},
      {"minusBtn", press([this] { RefreshValue(bounded(math::difference(value_, unit_))); })},
      {"addBtn", press([this] { RefreshValue(bounded(math::sum(value_, unit_))); })},
      {"minBtn", press([this] { RefreshValue(min_); })},
      {"maxBtn", press([this] { RefreshValue(max_); })},
  };
}

void MiniNumberPad::Init(int64_t value, int64_t min, int64_t max, int64_t unit) {
  // Has to come before ResetMinMax, which bounds whatever value_ holds.
  value_ = value;
  unit_ = unit;
  ResetMinMax(min, max);
}
void MiniNumberPad::ResetMinMax(int64_t min, int64_t max) {
  min_ = min;
  max_ = max;
  SetValue(bounded(value_));
}
void MiniNumberPad::SetValue(int64_t value) {
  value_ = value;
  redraw();
}

void MiniNumberPad::RefreshValue(int64_t value) {
  // value_ is already the new number when changed_ runs, so the old one is passed along.
  int64_t before = std::exchange(value_, value);
  redraw();
  changed_(value, before);
}

void MiniNumberPad::type() {
  // What is being typed may still lie below the least.
  CommonNotice::ShowNumberPad(
      child("Text"), whileHere(&MiniNumberPad::RefreshValue),
      whileHere([this](int64_t typed) { RefreshValue(bounded(typed)); }), 0, max_);
}
