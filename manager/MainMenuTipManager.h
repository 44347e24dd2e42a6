#pragma once
#include "core/notBuilt.h"

// The hints on the buttons of the main menu.
namespace MainMenuTipManager {

inline void setSkillTag(bool /*shows*/) { notBuilt(); }
inline bool skillTag() { return notBuilt(); }

}  // namespace MainMenuTipManager
