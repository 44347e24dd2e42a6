#pragma once
#include "Config/MapAi.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/RunCounts.h"

// The trial for couples, and their month card.
namespace LoversManager {

inline constexpr int64_t mapID = 1901001, mapAI = MapAi::loversDungeon;

inline RunCounts& counts() { return notBuilt(); }
inline void ReqDataInfo_LoversBuy() { notBuilt(); }
inline void RequestMainPanelInfo(Callback<> /*back*/ = {}) { notBuilt(); }  // its screen opens

// Several runs in one.
inline void ResetMergeState() { notBuilt(); }
inline void RequestMerge() { notBuilt(); }

inline bool HaveLoversMonthCardRedPoint() { return notBuilt(); }
inline void OpenLoversMonthCardPanel(Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace LoversManager
