#pragma once
#include "screens/Page.h"

namespace layer {

// Asks for a number: a slider with the number on its handle, buttons for less, more, the least and the most,
// and both limits beside it. While the button for less or more is held, the number runs faster and faster.
class SliderPad final : public Page {
 public:
  SliderPad(Page& owner, std::string_view path, Callback<int64_t> changed = {})
      : Page(owner, path), changed_(std::move(changed)) {
    turnOn(true);
  }

  // Without `current` the number starts at the least.
  void setLimits(int64_t min, int64_t max, std::optional<int64_t> current = {});
  int64_t value() const { return value_; }

 private:
  Controls controls() override;
  void awake() override;
  void disable() override { held_.reset(); }
  void step(int64_t by, const std::weak_ptr<int64_t>& held);
  int64_t bounded(int64_t value) const { return std::min(std::max(value, min_), max_); }
  void slide(double position);
  void move(int64_t value);

  Callback<int64_t> changed_;
  std::shared_ptr<int64_t> held_;  // while a button is held: how many steps it has made
  int64_t value_ = 0, reported_ = 0, min_ = 0, max_ = 0;  // `reported_` is what `changed` has heard
};

}  // namespace layer
