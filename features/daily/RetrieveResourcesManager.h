#pragma once
#include "core/notBuilt.h"

namespace RetrieveResourcesManager {

inline void RefreshRecoveryAwardData() { notBuilt(); }

}  // namespace RetrieveResourcesManager
