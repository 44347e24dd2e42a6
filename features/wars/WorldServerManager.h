#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The server that several game servers join.
namespace WorldServerManager {

inline int64_t state() { return notBuilt(); }  // how far it has grown
inline bool isOpenWorldServer() { return state() >= 2; }

}  // namespace WorldServerManager
