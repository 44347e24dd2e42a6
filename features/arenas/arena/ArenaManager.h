#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace ArenaManager {

inline void OpenArenaMainPanel(Callback<> /*back*/) { notBuilt(); }

}  // namespace ArenaManager
