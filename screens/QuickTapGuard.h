#pragma once

namespace layer {

class Page;

// For a screen that asks the player something, or pays and uses at a press:
//
//   class Panel final : public PanelScript, public QuickTapGuard {
//
// Whoever taps twice hasn't read what the first tap has opened, nor has anybody what opens by itself. So for 0.4 s it
// takes neither a press nor the back key. What runs out by itself goes on, and so does counting: onlyCounts() in
// screens/restingButtons.h.
class QuickTapGuard {
 public:
  QuickTapGuard(const QuickTapGuard&) = delete;

  // Buttons that use Node::onPress themselves ask first:
  //   node.onPress(whileHere([this] { if (takesPress()) answer(); }));
  bool takesPress() const;

  static void beginReading(Page& screen);  // also said by whoever asks the next question on the same screen

  static bool takesPress(Page& screen);  // for the ground, which also asks screens that aren't such

 protected:
  QuickTapGuard() = default;
  ~QuickTapGuard() = default;

 private:
  double since_ = 0;  // it shows
};

}  // namespace layer
