/*
 * Takes texts from FloatTextData one by one and moves each up from the position given to Show(),
 * hiding once the queue is empty.
 */
#include "shared/notices/FloatTextPanel.h"

#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  void update(double) override {
    if (left_ == 0) {
      auto next = Prefabs::FloatTextData.take();
      if (!next) return Hide();
      rising_ = std::move(*next);
      // At least one frame, or the division below would be by zero. With 30 frames and an endY of
      // 60, the first update puts the text at 2 and the last at 60.
      left_ = rising_.frameCount = std::max<int64_t>(rising_.frameCount, 1);
      child("Grid/Text").setText(rising_.content);
    }
    --left_;
    double part = 1 - double(left_) / double(rising_.frameCount);
    child("Grid/Text").setPosition({0, rising_.endY * part, 0});
  }
  void disable() override { left_ = 0; }

  Prefabs::FloatText rising_;
  int64_t left_ = 0;  // of its frames

 public:
  void Show(Vector3 position) { child("Grid").setPosition(position); }
};

}  // namespace

SCREEN(Prefabs::FloatTextPanel, Panel)
