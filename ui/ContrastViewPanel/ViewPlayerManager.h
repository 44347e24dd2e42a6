#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Another player's looks and strength, alone or beside the player's own.
namespace ViewPlayerManager {

inline void RequestOpenViewPlayerPanel(int64_t /*playerId*/, Callback<> /*leave*/ = {},
                                       Callback<> /*back*/ = {}) {
  notBuilt();
}
inline void RequestOpenContrastViewPanel(int64_t /*playerId*/, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace ViewPlayerManager
