#pragma once
#include "core/str.h"
#include "host/Texts.h"

namespace layer {

// A place in a ranking as text; 0: none.
inline std::string rankText(int64_t rank) { return rank ? str(rank) : ScriptCallHost::phrase("未上榜"); }

}  // namespace layer
