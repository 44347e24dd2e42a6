#pragma once
#include <cstdint>

namespace FBManager {

bool IsMainCity();
void U2GS_RequestEnterMap(int64_t mapId = 0);  // 0: back to the main city

}  // namespace FBManager
