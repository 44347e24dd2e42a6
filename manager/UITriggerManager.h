#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The button of the main screen for the place where the player stands.
namespace UITriggerManager {

inline void showInMainMenu(int64_t /*trigger*/) { notBuilt(); }
inline void hideInMainMenu() { notBuilt(); }

}  // namespace UITriggerManager
