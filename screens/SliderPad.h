#pragma once
#include "screens/Page.h"

namespace layer {

// How many: a slider with the number on its handle, buttons for less, more, the least and the most, and both
// bounds written beside it. The number runs faster and faster while less or more is held.
class SliderPad final : public Page {
 public:
  SliderPad(Page& owner, std::string_view path, Callback<int64_t> changed = {})
      : Page(owner, path), changed_(std::move(changed)) {
    turnOn(true);
  }

  void setLimits(int64_t min, int64_t max, std::optional<int64_t> current = {});  // starts at min otherwise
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
  std::shared_ptr<int64_t> held_;  // a button, for so many steps
  int64_t value_ = 0, told_ = 0, min_ = 0, max_ = 0;
};

}  // namespace layer
