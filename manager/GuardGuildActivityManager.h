#pragma once
#include "core/notBuilt.h"

// The guild's defence.
namespace GuardGuildActivityManager {

inline double EnterTime() { return notBuilt(); }  // when the player last asked to go there

}  // namespace GuardGuildActivityManager
