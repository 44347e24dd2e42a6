#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace ManorManager {

inline void openLuckeyDrawPanel(Callback<> /*back*/) { notBuilt(); }

}  // namespace ManorManager
