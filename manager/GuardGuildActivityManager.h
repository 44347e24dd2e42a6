#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The guild's defence.
namespace GuardGuildActivityManager {

inline double EnterTime() { return notBuilt(); }  // when the player last asked to go there
inline int64_t NextOpenTime() { return notBuilt(); }
inline bool isBossCalled() { return notBuilt(); }
inline int64_t ReturnReinforceOverplusCount(int64_t /*kind*/) {
  return notBuilt();
}  // left, of the kinds 1 to 3

inline void U2GS_GetGuildGuardInfo() { notBuilt(); }
inline void U2GS_EnterGuildGuardMap() { notBuilt(); }
inline void U2GS_GuildGuardCallBoss() { notBuilt(); }
inline void U2GS_GuildGuardJiaGu(int64_t /*kind*/) { notBuilt(); }  // reinforces

inline bool NeedShowRedPoint() { return notBuilt(); }
inline void OpenMainPanel(Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace GuardGuildActivityManager
