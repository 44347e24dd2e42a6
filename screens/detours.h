#pragma once
#include <cstdint>
#include <string_view>

#include "core/Subscription.h"
#include "host/Callback.h"
#include "host/UIScene.h"

namespace layer {

// How a screen sends the player elsewhere and has them back. Whoever opens the next screens calls `leave`
// first, which takes the player out of this one, and `back` in the end. In between the player is on a detour.
struct WayBack {
  Callback<> leave = {}, back = {};
};

// In a plain way `leave` closes a screen, and `back` opens it again. This makes a way of it on which
// everything stays as it was:
//
//   leave  Screens that it closes only hide. All other windows that show (PanelScript::isWindow) hide with
//          them.
//   back   Screens that it opens show again as they were left, with all that was chosen, and without a
//          Show(). So do those others. What is still hidden then closes.
//
// A screen that a feature opens or closes in another way meanwhile is kept no longer. Once the player is on
// another map or has logged out, none is.
WayBack keeping(const WayBack& way);

// The same for callers who don't know which screens show: `leave` needn't close any, as all windows that show
// hide in any case, and `back` shows them again. Without a `leave` they all stay.
WayBack leavingAll(const WayBack& way);

// Runs `where`, which asks to go somewhere. If that is refused, and no other screen has opened, `back` leads
// the player back.
void leadOn(const Callback<>& where, const Callback<>& back);

// In enable() and disable(): the screen hides only for a while, or comes back as it was left.
bool isPause();
// In the same: something only covers the screen, and the player hasn't gone anywhere.
bool isCovered();

// Hides all screens from that chain on, but for `by` and those that `but` names, joined by "|". They show
// again when this subscription ends, or with several the last one. In enable():
//   keep(covering(scene(), 100));
[[nodiscard]] Subscription covering(UIScene by, int64_t fromChain, std::string_view but = {});

// Screens are closed through these, as a screen that the player has left for a while must only hide.
namespace detours {
void close(UIScene screen);
void close(std::string_view screen);
// Shows a screen as it was left, unless its feature has closed it since. False: it has to open anew.
bool bringBack(std::string_view screen);

// Like covering() and its end, for guides: those are no screens.
void cover(int64_t fromChain, std::string_view but = {});
void uncover();
}  // namespace detours
}  // namespace layer
