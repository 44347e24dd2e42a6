#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

#include "host/Callback.h"
#include "screens/detours.h"

namespace layer {

class Value;

// Sends the player to another screen. `way.leave` closes the screen that they come from, `way.back` opens it
// again. If the target is locked or doesn't exist, the player reads why, and either neither of the two runs
// or both do.
namespace UIJumpManager {

// `soughtItem` is the item that the player is looking for: it is chosen on the screen that opens.
void jumpTo(
    int64_t jumpId, const WayBack& way = {}, int64_t extra1 = 0, int64_t extra2 = 0, int64_t soughtItem = 0);

// Leads to a boss or dungeon that fits the player now.
void jumpToSpecial(int64_t jumpId, int64_t dungeonId, const WayBack& way = {});

// Opens the screen of a function, even if that is locked.
void jumpToFunction(int64_t functionId, const WayBack& way = {}, int64_t extra = 0);

enum Verdict : int64_t { unknown = -1, goes, locked, switchedOff };
Verdict verdictOn(int64_t jumpId);

// For a target that doesn't exist: the player reads so. The reason goes into the log.
void refuseJump(std::string_view reason);

// Runs `leave`, and then a function by name that opens a screen. If there is none: refuses the jump, and
// false.
bool leadTo(std::string_view function, std::initializer_list<Value> arguments, const Callback<>& leave);

}  // namespace UIJumpManager
}  // namespace layer
