#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Where an item can be got.
namespace GetItemWayManger {

inline void show(int64_t /*itemId*/) { notBuilt(); }
inline void clear() { notBuilt(); }
// Run around a jump to one of the places.
inline void SetFuncForClosePrePanel(Callback<> /*leave*/) { notBuilt(); }
inline void SetFuncForOpenPrePanel(Callback<> /*back*/) { notBuilt(); }

}  // namespace GetItemWayManger
