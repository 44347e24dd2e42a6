#pragma once

class Page;

// For a screen that asks the player something, or pays and uses at a press:
//
//   class Panel final : public PanelScript, public Asks {
//
// Whoever taps twice has read only the first question. So for 0.4 s after a press or the back key on any of these screens,
// one that has opened since takes neither. What runs out by itself still does.
class Asks {
 public:
  Asks(const Asks&) = delete;

  bool isUnread() const;
  // A press or the back key; false: it isn't meant for this one. Buttons that use Node::onPress themselves ask first:
  //   node.onPress(whileHere([this] { if (takesPress()) answer(); }));
  bool takesPress();

  void answersItself();  // its time is over, and the player may be about to press it

  static void opens(Page& screen);  // also said by whoever asks the next question on the same screen

  // For the ground, which also asks screens that aren't such.
  static bool takesPress(Page& screen);

 protected:
  Asks() = default;
  ~Asks() = default;

 private:
  double answerBefore_ = -1;  // it opened
};
