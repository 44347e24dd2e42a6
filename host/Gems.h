#pragma once
#include <cstdint>
#include <map>

namespace layer::ScriptCallHost {

// What a gem of that type and quality adds to each attribute at that level.
std::map<int64_t, int64_t> GetGemBaseAttribute(int64_t level, int64_t type, int64_t quality);

}  // namespace layer::ScriptCallHost
