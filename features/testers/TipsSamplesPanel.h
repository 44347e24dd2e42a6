/*
 * Defines the one constant through which code opens this debug screen.
 */
#pragma once
#include "screens/Screen.h"

namespace layer::testers {

inline const Screen<> TipsSamplesPanel{.path = "ui/DebugTools/DebugTestPanel", .chain = 2000};

}  // namespace layer::testers
