/*
 * Describes a testers' screen by its path and chain.
 */
#pragma once
#include "screens/Screen.h"

namespace testers {

inline const Screen<> DebugTestPanel{.path = "ui/DebugTools/DebugTestPanel", .chain = 2000};

}  // namespace testers
