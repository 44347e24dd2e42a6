#pragma once
#include <string>
#include <string_view>

#include "core/List.h"

namespace layer::ScriptCallHost {

// The game's settings by key, from the tables globalSetup and globalSetupText.
int64_t GetGlobalSetupParam(std::string_view key, int64_t fallback = 0);
std::string GetGlobalSetupTextParam(std::string_view key);
const List<List<int64_t>>& GetGlobalSetupTextParam2(std::string_view key);
inline int64_t GetGlobalSetupTextParam2ByIndexIJ(std::string_view key, int64_t i, int64_t j) {
  return GetGlobalSetupTextParam2(key)[i][j];
}

}  // namespace layer::ScriptCallHost
