#pragma once
#include <cstdint>

// The boss hunts.
namespace TheOmenManager {

void RequestBuyCMMapTimes(int64_t times);
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count);

}  // namespace TheOmenManager
