#pragma once
#include "Config/MapAi.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/RunCounts.h"

namespace DemonSquareManager {

inline constexpr int64_t mapID = 2370001, mapAI = MapAi::demonSquare;

struct Settings {
  int64_t passPortId = 0, passPortConsume = 0;  // an entry takes so many passes
  int64_t suitTimeId = 0, vipBuyNumID = 0;
  int64_t mergerConsume = 0;  // gold for each further run that is merged
};
inline const Settings& GetConfigList() { return notBuilt(); }
inline RunCounts& counts() { return notBuilt(); }
inline int64_t GetPassPortNum() { return notBuilt(); }  // that the player has

inline void RequestDemonSquareData() { notBuilt(); }
inline void SendBuyCountMsg(int64_t /*times*/ = 1) { notBuilt(); }
inline void SingleEnterCopy() { notBuilt(); }  // without a team

// Several runs in one.
inline bool CheckMerger(bool /*showTips*/, Callback<bool> /*answer*/ = {}) { return notBuilt(); }
inline void SetIsMerge(bool) { notBuilt(); }
inline void SetMergeNum(int64_t /*runs*/) { notBuilt(); }
inline void RequestMerge() { notBuilt(); }

}  // namespace DemonSquareManager
