#pragma once
#include "core/str.h"
#include "screens/Page.h"

namespace layer {

// A press often changes what the same button does next: it buys at a higher price, takes the next mail, or
// takes off again what was put on. So that the second half of a double tap doesn't do that, the button rests
// for 0.4 s after such a change: presses do nothing, until the player can have read what has changed.
//
//   {"Btn_Wear", press(&Panel::wear), restsOnceChanged([this] { return isWorn(); })}
//
// If the player has changed its meaning by a tap elsewhere, such as on another mail, they know: then it only
// rests for 0.1 s.
//
// In a list, where another entry may take the row's place:
//
//   onPressOnceRead(row.child("Btn_Follow"), str(id, isFollowed), [=] { follow(id, !isFollowed); });
void onPressOnceRead(Node button, std::string means, Callback<> press);

// For the traits below. headless/Overlap.cpp asks, too: its players wait until they have read.
void setMeaning(Node button, std::string what);  // notes what a press does now; a change makes it rest
void setRestsAnyway(Node button);
void setLeavesMore(Node button);
void setOnlyCounts(Node button);
bool rests(Node button);
bool onlyCounts(Node button);
Node buttonOutOf(Node screen);  // the one with restsOnceUncovered() on that screen; empty: none

template <class F>
Trait restsOnceChanged(F what) {
  return {.draw = [what](Node button) { setMeaning(button, str(what())); }};
}
// In place of showsWhile(), for buttons that take each other's place. This is for the harmless one, such as
// "Take". It rests once it has appeared, unless a tap elsewhere has chosen what it does.
template <class Shows, class F>
Trait showsOnceChosen(Shows shows, F what) {
  auto draw = [=](Node button) {
    const bool isThere = shows();
    button.setActive(isThere);
    setMeaning(button, isThere ? str(what()) : std::string());
  };
  return {.draw = draw, .isGate = true};
}
// This is for the harmful one, such as "Delete". It always rests once it has appeared: whoever takes the
// gifts of one mail after the other would delete the first that has none.
template <class Shows, class F>
Trait showsOnceRead(Shows shows, F what) {
  Trait trait = showsOnceChosen(shows, what);
  trait.bind = setRestsAnyway;
  return trait;
}
template <class Shows>
Trait showsOnceRead(Shows shows) {
  return showsOnceRead(shows, [] { return true; });
}
// For a button that leaves more than its screen, such as a room. It rests once a screen above it has closed:
// whoever closes that with two taps, or by pressing the back key twice, stays in the room.
inline Trait restsOnceUncovered() { return {.bind = setLeavesMore}; }
// For a button that only says how many: quick taps all count, also on a QuickTapGuard's screen.
inline Trait onlyCounts() { return {.bind = setOnlyCounts}; }

}  // namespace layer
