#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

// Dragon-fire equipment.
namespace DragonFireEquipManager {

inline void DragonSourcePowerCoinIsChange() { notBuilt(); }
inline void DragonFireCreamCoinIsChange() { notBuilt(); }

inline std::string GetEquipTypeName(int64_t /*itemId*/) { return notBuilt(); }  // of anybody's pieces
inline std::string GetEquipDataString(int64_t /*uid*/) { return notBuilt(); }   // what a chat link tells

}  // namespace DragonFireEquipManager
