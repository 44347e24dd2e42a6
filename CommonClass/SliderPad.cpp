#include "CommonClass/SliderPad.h"

#include "core/helper.h"

Controls SliderPad::controls() {
  return {
      {"Pad/Slider", slides(&SliderPad::slide)},
      {"Pad/Slider/Handle Slide Area/Handle/Image/Text", says(&SliderPad::value)},
      {"Pad/ReduceButton", press([this] { move(math::difference(value_, 1)); })},
      {"Pad/AddButton", press([this] { move(math::sum(value_, 1)); })},
      {"Pad/MinBtn", press([this] { move(min_); })},
      {"Pad/MaxBtn", press([this] { move(max_); })},
      {"Pad/Min", says([this] { return min_; })},
      {"Pad/Max", says([this] { return max_; })},
  };
}

void SliderPad::SetLimit(int64_t min, int64_t max, std::optional<int64_t> current) {
  min_ = min;
  max_ = max;
  constexpr double room = 0.1;  // a slider needs some, also where there is nothing to choose
  child("Pad/Slider").setRange(min == max ? double(min) - room : double(min), double(max));
  move(current.value_or(min));
  redraw();
}

void SliderPad::slide(double position) {
  value_ = told_ = bounded(math::round(position));
  redraw();
  changed_(value_);
}
void SliderPad::move(int64_t value) {
  value_ = bounded(value);
  child("Pad/Slider").setValue(double(value_));  // the slider tells when it moves,
  if (told_ != value_) slide(double(value_));    // but not when its new range has moved it already
}
