#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace PetManager {

inline bool ReturnIsHaveThePetById(int64_t /*id*/) { return notBuilt(); }

}  // namespace PetManager
