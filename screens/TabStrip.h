#pragma once
#include <cstdint>
#include <vector>

#include "host/UIScene.h"

// A strip of tabs on a screen. Where somebody's way leads through the same screen once more, that has to open anew as they
// come back: the tab that they had left is on again.
class TabStrip {
 public:
  TabStrip(const TabStrip&) = delete;

  // For the ground.
  static void leaves(UIScene screen);
  static void comesBack(UIScene screen, uint64_t left);  // in place of the one with that key

 protected:
  TabStrip();
  ~TabStrip();
  virtual Node strip() const = 0;
  virtual int64_t tab() const = 0;  // 0: none, or it doesn't show
  virtual void turnOn(int64_t tab) = 0;

 private:
  static std::vector<TabStrip*> of(UIScene screen);
};
