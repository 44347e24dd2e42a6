#pragma once
#include "core/str.h"
#include "screens/Page.h"

namespace layer {

// For a button that means something else once its answer has come, such as a higher price, the next mail, or to take off
// again what was put on. It rests for 0.4 s then, until the player can have read that:
//
//   {"Btn_Wear", press(&Panel::wear), restsOnceChanged([this] { return isWorn(); })}
//
// Whoever taps a mail and then "Take" has chosen what that takes: what a tap elsewhere changes at once doesn't rest.
//
// and in a row, whose place another one may take:
//
//   onPressOnceRead(row.child("Btn_Follow"), str(id, isFollowed), [=] { follow(id, !isFollowed); });
void onPressOnceRead(Node button, std::string means, Callback<> press);

// For the ground.
void setMeaning(Node button, std::string what);  // by now
void setRestsAnyway(Node button);
void setLeavesMore(Node button);
void setOnlyCounts(Node button);
bool rests(Node button);
bool onlyCounts(Node button);
Node buttonOutOf(Node screen);  // the button that leaves more than that

template <class F>
Trait restsOnceChanged(F what) {
  return {.draw = [what](Node button) { setMeaning(button, str(what())); }};
}
// In place of showsWhile, for one that appears where another was pressed, and does no harm, such as "Take".
template <class Shows, class F>
Trait showsOnceChosen(Shows shows, F what) {
  auto draw = [=](Node button) {
    const bool isThere = shows();
    button.setActive(isThere);
    setMeaning(button, isThere ? str(what()) : std::string());
  };
  return {.draw = draw, .isGate = true};
}
// The same for the other one, such as "Delete". It rests whatever has brought it: whoever takes one gift after the other
// would delete a mail that has none.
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
// For one that leaves more than its screen, such as a room: whoever closes what lay above with two taps, or with two
// presses of the back key, stays there.
inline Trait restsOnceUncovered() { return {.bind = setLeavesMore}; }
// For one that only says how many, also on a screen with a QuickTapGuard: quick taps all count.
inline Trait onlyCounts() { return {.bind = setOnlyCounts}; }

}  // namespace layer
