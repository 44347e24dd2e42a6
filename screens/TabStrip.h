#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Function.h"
#include "host/UIScene.h"

// A strip of tabs on a screen. Where somebody's way leads through the same screen once more, that has to open anew as they
// come back: the tab that they had left is on again, as long as it is there, and unless the screen opens on another one than
// before, such as that of the team which the player has joined meanwhile.
class TabStrip {
 public:
  TabStrip(const TabStrip&) = delete;

  // For the ground.
  static void opens(UIScene screen, const Function<void()>& show);  // which may choose
  static void leaves(UIScene screen);
  static void isBack(UIScene screen);                    // as it was left
  static void comesBack(UIScene screen, uint64_t left);  // in place of the one with that key

  struct Known {  // others may have come or gone before it by the time somebody comes back
    int64_t number = 0;
    std::string name = {};
  };

 protected:
  TabStrip();
  ~TabStrip();
  virtual Node strip() const = 0;
  virtual Known tabOn() const = 0;  // number 0: none, or the strip doesn't show
  virtual void turnOn(const Known& tab) = 0;

 private:
  static std::vector<TabStrip*> of(UIScene screen);

  int64_t first_ = 0;  // the tab with which the screen has opened
};
