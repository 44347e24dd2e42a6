#pragma once

namespace layer {

class Page;

// For a screen that asks the player something, or pays or uses something at a press:
//
//   class Panel final : public PanelScript, public QuickTapGuard {
//
// For 0.4 s after it appears, it takes neither a press nor the back key: the second half of a double tap
// mustn't answer a question that nobody has read. Countdowns go on, and so do buttons that only say how many:
// onlyCounts() in screens/restingButtons.h.
class QuickTapGuard {
 public:
  QuickTapGuard(const QuickTapGuard&) = delete;

  // For buttons that use Node::onPress themselves, without the trait press():
  //   node.onPress(whileHere([this] { if (takesPress()) answer(); }));
  bool takesPress() const;

  // The 0.4 s begin now. Call it when the next question shows on the same screen.
  static void beginReading(Page& screen);

  static bool takesPress(Page& screen);  // true for all screens that are no QuickTapGuard

 protected:
  QuickTapGuard() = default;
  ~QuickTapGuard() = default;

 private:
  double since_ = 0;  // when it last appeared, in the seconds of screens/reading.h
};

}  // namespace layer
