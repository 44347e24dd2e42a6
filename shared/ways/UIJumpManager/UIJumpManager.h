#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

#include "host/Callback.h"
#include "screens/detours.h"

namespace layer {

class Value;

// Sends the player to another screen: leave closes the screen they come from, back opens it again. Neither
// runs when the way is closed, or leads to a feature that isn't there. Whoever looks for an item finds it chosen
// there.
namespace UIJumpManager {

void jumpTo(
    int64_t jumpId, const WayBack& way = {}, int64_t extra1 = 0, int64_t extra2 = 0, int64_t soughtItem = 0);

// To a boss or dungeon that fits the player now.
void jumpToSpecial(int64_t jumpId, int64_t dungeonId, const WayBack& way = {});

// The screen of a function, whether it is open or not.
void jumpToFunction(int64_t functionId, const WayBack& way = {}, int64_t extra = 0);

enum Verdict : int64_t { unknown = -1, goes, locked, switchedOff };
Verdict verdictOn(int64_t jumpId);

// A way to what isn't there yet: the caller's screen stays, and the player learns why.
void refuseJump(std::string_view reason);  // for the log

// Calls a feature by name that opens a screen. False when it isn't there.
bool leadTo(std::string_view function, std::initializer_list<Value> arguments, const Callback<>& leave);

}  // namespace UIJumpManager
}  // namespace layer
