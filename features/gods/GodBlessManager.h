/*
 * Answers whether the function is open with whatever the not-built placeholder returns.
 */
#pragma once
#include "core/notBuilt.h"

namespace GodBlessManager {

inline bool FuncIsOpen() { return notBuilt(); }

}  // namespace GodBlessManager
