#pragma once
#include "screens/PanelScript.h"

namespace layer {

// A screen that tells how a fight has ended, and leads out of its map: after a while, or at once if the player likes. It
// goes with the map, and shows there again after a lost connection. Whoever isn't let out stays on it, without a
// countdown, and may press again. Its Show() or start() says when it leads out.
//
//   {"Btn_Quit", quits(&Panel::leave)},
//   {"Time", showsWhile(&Panel::leavesSoon), countsDown("...", &Panel::secondsLeft, Node::Timer::seconds, &Panel::leave)},
class FightEndPanel : public PanelScript {
 protected:
  void leaveIn(double seconds);
  void leaveAt(double time);
  double leaveAt() const { return leavesAt_; }  // 0: only when the player likes
  bool leavesSoon() const { return leavesAt_ > 0; }
  double secondsLeft() const;
  void leave();

 private:
  virtual Callback<> inCity() const { return {}; }  // what follows there
  virtual bool isThere() const;  // on the map of the fight: elsewhere the screen only closes

  double leavesAt_ = 0;
};

}  // namespace layer
