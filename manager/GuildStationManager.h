#pragma once
#include <optional>

#include "core/notBuilt.h"

// The guild's camp: a feast, then a boss.
namespace GuildStationManager {

inline constexpr int64_t mapID = 2108000;

inline bool RedPoint() { return notBuilt(); }
inline void ReqBossInfo() { notBuilt(); }  // asks for the times of both
inline void RequestEnterMap() { notBuilt(); }
inline bool IsInCameMap() { return notBuilt(); }

inline bool InActivity() { return notBuilt(); }    // the feast or the boss
inline bool ServerIsOpen() { return notBuilt(); }  // the feast
inline bool InReady() { return notBuilt(); }       // it has only just begun
inline int64_t m_start_timestamp() { return notBuilt(); }

// What was drunk there, and the awards for it, which count from 1.
inline int64_t treatPoints() { return notBuilt(); }
inline int64_t drinks(int64_t /*kind*/) { return notBuilt(); }  // 1 or 2: those of the player
inline bool awardTaken(int64_t /*stage*/) { return notBuilt(); }
struct Award {
  int64_t stage = 0, points = 0;
};
inline List<Award> GetRewardByWorldLevel() { return notBuilt(); }

inline void CheckInTrigger(bool /*walksThere*/) {
  notBuilt();
}  // tells the server whether the player is at the fire

}  // namespace GuildStationManager
