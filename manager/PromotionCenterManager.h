#pragma once
#include "core/notBuilt.h"

namespace PromotionCenterManager {

inline void RequestAllActiveInfo() { notBuilt(); }

}  // namespace PromotionCenterManager
