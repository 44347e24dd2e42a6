#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

// The titles that careers are promoted to.
namespace TitleManager {

inline int64_t GetLevel() { return notBuilt(); }  // of the player
inline std::string GetTitleImagePath(int64_t /*career*/, int64_t /*level*/) { return notBuilt(); }
inline std::string GetSelfTitleImagePath() { return notBuilt(); }

}  // namespace TitleManager
