#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace RankingManager {

// The rankings of many features, by page and list from 1 on.
inline void OpenRankingMainPanel(int64_t /*page*/, int64_t /*list*/, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace RankingManager
