#pragma once
#include "core/str.h"
#include "screens/Page.h"

// For a button that means something else once its answer has come, such as a higher price, the next mail, or to take off
// again what was put on. It rests for 0.4 s then, until the player can have read that:
//
//   {"Btn_Wear", press(&Panel::wear), restsOnceChanged([this] { return isWorn(); })}
//
// and in a row, whose place another one may take:
//
//   onPressOnceRead(row.child("Btn_Follow"), str(id, isFollowed), [=] { follow(id, !isFollowed); });
void onPressOnceRead(Node button, std::string means, Callback<> press);

// For the ground.
void means(Node button, std::string what);  // by now
void leavesMore(Node button);
bool rests(Node button);
Node leadsOutOf(Node screen);  // the button that leaves more than that

template <class F>
Trait restsOnceChanged(F what) {
  return {.draw = [what](Node button) { means(button, str(what())); }};
}
// In place of showsWhile, for one that appears where another was pressed, such as "Delete" once "Take" is done.
template <class Shows, class F>
Trait showsOnceRead(Shows shows, F what) {
  auto draw = [=](Node button) {
    const bool isThere = shows();
    button.setActive(isThere);
    means(button, isThere ? str(what()) : std::string());
  };
  return {.draw = draw, .isGate = true};
}
template <class Shows>
Trait showsOnceRead(Shows shows) {
  return showsOnceRead(shows, [] { return true; });
}
// For one that leaves more than its screen, such as a room: whoever closes what lay above with two taps, or with two
// presses of the back key, stays there.
inline Trait restsOnceUncovered() { return {.bind = leavesMore}; }
