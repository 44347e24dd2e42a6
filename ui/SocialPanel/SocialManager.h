#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace SocialManager {

inline void RequestPlayerViewData(int64_t /*playerId*/) { notBuilt(); }  // to look at that player

}  // namespace SocialManager
