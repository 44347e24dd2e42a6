#pragma once
#include "core/notBuilt.h"

namespace FunOpenAdvanceNoticeManager {

inline void CheckWillOpenFun(bool /*refresh*/ = false) { notBuilt(); }

}  // namespace FunOpenAdvanceNoticeManager
