/*
 * Hands out the activity's name as a string that the caller owns.
 */
#pragma once
#include <string>

#include "core/notBuilt.h"

namespace ColdWindForestManager {

inline std::string ActivityName() { return notBuilt(); }

}  // namespace ColdWindForestManager
