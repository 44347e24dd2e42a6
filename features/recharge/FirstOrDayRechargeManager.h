#pragma once
#include <cstdint>

#include "core/Value.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// What the player is given for recharging: for the first time, each day, on several days in a row.
namespace FirstOrDayRechargeManager {

inline void OpenPanel(int64_t /*offer*/, Callback<> /*closed*/ = {}) {
  notBuilt();
}  // 1 first, 2 daily, 3 continuous
inline bool HasFirstRecharge() { return notBuilt(); }
inline bool CurDayFirstRewardHasGetted(int64_t /*day*/) { return notBuilt(); }
inline int64_t DayRechargeAmount() { return notBuilt(); }  // the diamonds bought today

// Of the continuous offer: false while there is none, true, or the seconds that it is still there. Callers by name
// take any number for yes.
inline Value CheckContinuousChargeBtnHide() {
  notBuilt();
  return false;
}

}  // namespace FirstOrDayRechargeManager
