#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "host/UIScene.h"

// Only screens/ includes this. Features use screens/detours.h.
//
// A screen hides for one of three causes, and each has its own way to show it again:
//
//   itself    It closes, or its feature hides it: the player is done with it.
//   covering  Something lies above it for a moment, such as a question. The player is still there. It shows
//             again by itself once nothing covers it any more (covering.cpp).
//   detour    The player goes elsewhere and will come back. It waits for that (detours.cpp).
//
// With the last two it keeps all. Some screens close others when they hide, such as a picture behind them. If
// they hide only for a while, they take these along: those only hide as well, come back with them, and close
// with them.
namespace layer::detours {

struct Cause {
  enum Kind { itself, covering, detour } kind = itself;
  int64_t fromChain = 0;  // covering: all screens from that chain on
  UIScene screen = {};    // detour: only this one
};
inline Cause cause;  // why the host hides or shows screens right now

struct Change {  // lives while a screen's enable() or disable() runs, and tells why it does
  enum Kind { shows, showsUncovered, hides };
  Change(UIScene screen, Kind kind);
  Change(const Change&) = delete;
  ~Change();
  static const Change* current();  // nullptr: none

  const UIScene screen;
  const Kind kind;
  const Cause cause;
  const bool isCovered, isPause;

 private:
  const Change* const before_;
};

void takeAlong(UIScene screen);  // with the one that hides right now, if any does
bool isTaken(UIScene screen);
std::vector<UIScene> takenBy(UIScene screen);
void closeTakenBy(UIScene screen);
// Closes a screen with what it had taken along. With a name it closes also if it is still loading.
void closeForGood(UIScene screen, std::string_view name = {});

// covering.cpp
const std::vector<UIScene>& coveredScreens();
bool coversOthers(UIScene screen);
void noteCovered(const Change& change);
void endCoveringBy(UIScene screen);
void coverLateTab(UIScene tab, UIScene host);

// detours.cpp
bool isLeft(UIScene screen);  // it is hidden until the player comes back
void forgetLeft(UIScene screen);
int64_t timesBack();  // how often the player was led back

}  // namespace layer::detours
