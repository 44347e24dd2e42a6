#pragma once
#include <cstdint>

// Calls for help to the guild.
namespace SOSManager {

inline constexpr int64_t mapAIDict[] = {110, 111, 113, 114, 117, 101, 4, 7, 31};  // the maps that allow them

}  // namespace SOSManager
