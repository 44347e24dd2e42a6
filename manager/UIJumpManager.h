#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Sends the player to another screen: leave closes the screen they come from, back opens it again.
namespace UIJumpManager {

inline void Jump(int64_t /*jumpId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {},
                 int64_t /*extra1*/ = 0, int64_t /*extra2*/ = 0) {
  notBuilt();
}

// To a boss or dungeon that fits the player now.
inline void SpecialJump(int64_t /*jumpId*/, int64_t /*dungeonId*/, Callback<> /*leave*/ = {},
                        Callback<> /*back*/ = {}) {
  notBuilt();
}

// The screen of a function, whether it is open or not.
inline void JumpUI(int64_t /*functionId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {},
                   int64_t /*page*/ = 0) {
  notBuilt();
}

enum Verdict : int64_t { unknown = -1, goes, locked, switchedOff };
inline Verdict CheckJump(int64_t /*jumpId*/) { return notBuilt(); }

}  // namespace UIJumpManager
