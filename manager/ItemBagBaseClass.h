#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace ItemBagBaseClass {

inline int64_t GetItemCount(int64_t /*itemId*/) { return notBuilt(); }  // of a currency too
inline void SendUseItemMessage(int64_t /*id*/, int64_t /*count*/) { notBuilt(); }

}  // namespace ItemBagBaseClass
