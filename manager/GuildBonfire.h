#pragma once
#include "core/notBuilt.h"

namespace GuildBonfire {

inline bool InGuildCamp() { return notBuilt(); }  // and tells the player what can't be done there

}  // namespace GuildBonfire
