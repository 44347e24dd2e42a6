#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace CPDateManager {

enum Invitation : int64_t { date = 1, proposal, parting, loveTask };
inline void answer(Invitation, int64_t /*playerId*/, bool /*accepts*/) { notBuilt(); }

inline int64_t targetPlayer() { return notBuilt(); }  // whom the player is dating

}  // namespace CPDateManager
