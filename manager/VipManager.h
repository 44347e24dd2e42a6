#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace VipManager {

inline int64_t VipLv() { return notBuilt(); }  // as the server keeps it, also once it has run out
inline int64_t GetMaxVipLv() { return notBuilt(); }
// How often a VIP function may be used: at the level in force, at a given one, at the lasting one.
inline int64_t GetVipFunData(int64_t /*functionId*/) { return notBuilt(); }
inline int64_t GetVipFunData(int64_t /*functionId*/, int64_t /*vipLevel*/) { return notBuilt(); }
inline int64_t GetVipFunDataByRealVip(int64_t /*functionId*/) { return notBuilt(); }
inline int64_t GetVipLv() { return notBuilt(); }  // in force, be it bought or lent

}  // namespace VipManager
