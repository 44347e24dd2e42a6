#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Pattern.h"
#include "schema/ArenaManager.h"

// A ladder of single fights.
namespace ArenaManager {

inline void OpenArenaMainPanel(Callback<> /*back*/ = {}) { notBuilt(); }

// For today. Both may be below 0.
inline int64_t GetCurArenaCount() { return notBuilt(); }     // challenges left
inline int64_t GetCanBuyArenaCount() { return notBuilt(); }  // purchases left

// Who holds a rank while no player does.
struct Robot {
  std::string name = {};
  Pattern look = {};
};
inline Robot robot(int64_t /*rank*/) { return notBuilt(); }

}  // namespace ArenaManager
