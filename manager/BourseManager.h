#pragma once
#include "core/notBuilt.h"

// The market where players sell to each other.
namespace BourseManager {

inline void OpenPanel() { notBuilt(); }

}  // namespace BourseManager
