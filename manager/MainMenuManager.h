#pragma once
#include "core/notBuilt.h"

namespace MainMenuManager {

inline void SetTweenposition() { notBuilt(); }  // lays out the timed entries anew while they show

}  // namespace MainMenuManager
