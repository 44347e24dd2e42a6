#pragma once
#include "core/notBuilt.h"

namespace LoversManager {

inline void ReqDataInfo_LoversBuy() { notBuilt(); }

}  // namespace LoversManager
