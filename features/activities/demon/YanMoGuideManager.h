#pragma once
#include <cstdint>

// The first fight against the flame demon, which teaches the trial: beside players whom the host plays, without the
// server.
namespace YanMoGuideManager {

inline constexpr int64_t demon = 1305006;  // the monster

void enterMap();

}  // namespace YanMoGuideManager
