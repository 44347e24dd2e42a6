/*
 * Describes a testers' screen by path and chain, marked later.
 */
#pragma once
#include "screens/Screen.h"

namespace testers {

inline const Screen<> GanelInputGm{.path = "ui/DebugTools/GanelInputGm", .chain = 2000, .later = true};

}  // namespace testers
