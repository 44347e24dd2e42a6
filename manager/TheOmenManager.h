#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The boss hunts.
namespace TheOmenManager {

inline void OpenTheOmenMainPanelWithType(int64_t /*type*/, Callback<> /*back*/) { notBuilt(); }

void RequestBuyCMMapTimes(int64_t times);
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count);

}  // namespace TheOmenManager
