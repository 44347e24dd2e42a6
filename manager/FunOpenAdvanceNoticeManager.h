#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace FunOpenAdvanceNoticeManager {

inline void CheckWillOpenFun(bool /*refresh*/ = false) { notBuilt(); }
inline void CheckFunction(int64_t /*functionId*/) { notBuilt(); }  // this one has just opened

}  // namespace FunOpenAdvanceNoticeManager
