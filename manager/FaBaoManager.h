#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The treasure dungeons.
namespace FaBaoManager {

inline void openPanel(Callback<> /*back*/) { notBuilt(); }
inline void openPanel(Callback<> /*back*/, int64_t /*dungeonId*/) { notBuilt(); }

}  // namespace FaBaoManager
