#include "screens/SliderPad.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Holding.h"
#include "screens/restingButtons.h"

namespace layer {

Controls SliderPad::controls() {
  return {
      {"Pad/Slider", slides(&SliderPad::slide)},
      {"Pad/Slider/Handle Slide Area/Handle/Image/Text", says(&SliderPad::value)},
      {"Pad/MinBtn", press([this] { move(min_); }), onlyCounts()},
      {"Pad/MaxBtn", press([this] { move(max_); }), onlyCounts()},
      {"Pad/Min", says([this] { return min_; })},
      {"Pad/Max", says([this] { return max_; })},
  };
}

void SliderPad::awake() {
  for (auto [button, by] : {std::pair("Pad/ReduceButton", -1), {"Pad/AddButton", 1}})
    onHold(child(button), whileHere([this, by](bool isHeld) {
             held_ = isHeld ? std::make_shared<int64_t>(0) : nullptr;
             step(by, held_);
           }));
}
void SliderPad::step(int64_t by, const std::weak_ptr<int64_t>& held) {
  // After each 5 steps the number moves twice as far, at most 2^20.
  constexpr int64_t asFast = 5, fastest = 20;
  auto steps = held.lock();
  if (!steps) return;
  move(math::sum(value_, by * (int64_t{1} << std::min((*steps)++ / asFast, fastest))));
  timer::delay(0.2, [=, this] {
    if (!held.expired()) step(by, held);  // the pad may be gone
  });
}

void SliderPad::setLimits(int64_t min, int64_t max, std::optional<int64_t> current) {
  min_ = min;
  max_ = max;
  constexpr double room = 0.1;  // a slider's ends must differ, also where there is nothing to choose
  child("Pad/Slider").setRange(min == max ? double(min) - room : double(min), double(max));
  move(current.value_or(min));
  redraw();
}

void SliderPad::slide(double position) {
  value_ = reported_ = bounded(math::round(position));
  redraw();
  changed_(value_);
}
void SliderPad::move(int64_t value) {
  value_ = bounded(value);
  // When the slider moves, it calls slide(). It doesn't move here if its new range has done that already.
  child("Pad/Slider").setValue(double(value_));
  if (reported_ != value_) slide(double(value_));
}

}  // namespace layer
