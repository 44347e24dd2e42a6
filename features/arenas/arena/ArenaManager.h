#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Pattern.h"

namespace ArenaManager {

inline void OpenArenaMainPanel(Callback<> /*back*/) { notBuilt(); }

// Who holds a rank that no player has taken yet.
struct Robot {
  std::string name = {};
  Pattern look = {};
};
inline Robot robot(int64_t /*rank*/) { return notBuilt(); }

}  // namespace ArenaManager
