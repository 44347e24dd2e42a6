#pragma once
#include "screens/PanelScript.h"

namespace layer {

// A screen that tells how a fight has ended and leads the player out of its map, at a press or by itself
// after a while. It closes with the map, and shows again if the connection was lost there. If the server
// doesn't let the player out, it stays, without a countdown, and they may press again. Its Show() or start()
// calls leaveIn() or leaveAt().
//
//   {"Btn_Quit", quits(&Panel::leave)},
//   {"Time", showsWhile(&Panel::leavesSoon), countsDown("...", &Panel::secondsLeft, Node::Timer::seconds, &Panel::leave)},
class FightEndPanel : public PanelScript {
 protected:
  void leaveIn(double seconds);
  void leaveAt(double time);
  double leaveAt() const { return leavesAt_; }  // 0: not by itself
  bool leavesSoon() const { return leavesAt_ > 0; }
  double secondsLeft() const;
  void leave();

 private:
  virtual Callback<> inCity() const { return {}; }  // called once the player is back in the city
  virtual bool isThere() const;  // still on the map of the fight; elsewhere leave() only closes the screen

  double leavesAt_ = 0;
};

}  // namespace layer
