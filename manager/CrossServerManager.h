#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// Fights between servers, to which players gather in rooms.
namespace CrossServerManager {

inline bool isOpenFinghtOrTriplePanel() { return notBuilt(); }  // a room of one shows
inline int64_t fightsLeft() { return notBuilt(); }

}  // namespace CrossServerManager
