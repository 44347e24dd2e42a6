#pragma once
#include <cstdint>

#include "host/Callback.h"

// Items that aren't used up from the bag but where they belong.
namespace UseItemJump {

bool leads(int64_t itemId);  // that is such an item
void CfgidJump(int64_t itemId, Callback<> leave = {}, Callback<> back = {}, bool isQuickUse = false);

}  // namespace UseItemJump
