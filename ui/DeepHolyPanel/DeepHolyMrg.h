#pragma once
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/DeepHolyMrg.h"

// Deep-holy equipment.
namespace DeepHolyMrg {

inline bool IsOpen() { return notBuilt(); }
inline std::string GetEquipRankNameStr(int64_t /*rank*/) { return notBuilt(); }  // of anybody's pieces
inline std::string GetEquipDataString(int64_t /*uid*/) { return notBuilt(); }    // what a chat link tells

}  // namespace DeepHolyMrg
