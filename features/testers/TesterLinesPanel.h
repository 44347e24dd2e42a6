/*
 * Describes the screen for entering several commands at once.
 */
#pragma once
#include "screens/Screen.h"

namespace layer::testers {

inline const Screen<> TesterLinesPanel{.path = "ui/DebugTools/GanelInputGm", .chain = 2000, .later = true};

}  // namespace layer::testers
