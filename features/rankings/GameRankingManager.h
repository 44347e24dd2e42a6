#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The lists of the best players.
namespace GameRankingManager {

inline void OpenGameRankingPanel(const Callback<>& /*back*/ = {}) { notBuilt(); }  // once they have come
inline void RequireOneRankingData(int64_t /*type*/, bool /*waits*/ = true) { notBuilt(); }

}  // namespace GameRankingManager
