#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Looks at another player. With the request switched off, only who was looked at already opens.
namespace CheckTeamManager {

inline void initInfoPanel(int64_t /*playerId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {
  notBuilt();
}
inline void init(int64_t /*playerId*/, Callback<> /*back*/ = {}, bool /*heldOnly*/ = false) { notBuilt(); }

}  // namespace CheckTeamManager
