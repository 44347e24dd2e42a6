#pragma once
#include "core/List.h"
#include "core/notBuilt.h"
#include "schema/CopyMapManager.h"

// The dungeons of the main story, and the elite ones.
namespace CopyMapManager {

inline void U2GS_EnterCopyMap(int64_t /*dungeonId*/) {
  notBuilt();
}  // unless the player can't go there from here
inline void U2GS_MopUpCopyMap(int64_t /*dungeonId*/) { notBuilt(); }
inline void U2GS_ResetMainFightCount(int64_t /*dungeonId*/) { notBuilt(); }
inline void U2GS_GetChapterConqInfo(int64_t /*chapter*/) { notBuilt(); }
inline void RequestEliteByAiFriday() { notBuilt(); }  // asks for the elite dungeons, and opens no screen

inline const List<msg::Chapter>& _chapterInfoList() { return notBuilt(); }  // in their order

// Of a dungeon, which the player may not have reached yet.
inline bool IsCanChangeDungeon(int64_t /*dungeonId*/) { return notBuilt(); }  // reached, and open
inline int64_t DungeonStar(int64_t /*dungeonId*/) { return notBuilt(); }
inline int64_t DungeonLeftCond(int64_t /*dungeonId*/) { return notBuilt(); }    // runs left today
inline int64_t DungeonResetCount(int64_t /*dungeonId*/) { return notBuilt(); }  // resets left today
inline int64_t DungeonResetedCount(int64_t /*dungeonId*/) { return notBuilt(); }
inline int64_t taskBefore(int64_t /*dungeonId*/) { return notBuilt(); }  // that must be done first, or 0

// The chapters with a box to take: for their stars, and for themselves.
inline const List<int64_t>& CanGetRewardStarBoxFbIdList() { return notBuilt(); }
inline const List<int64_t>& CanGetRewardChapterBoxFbIdList() { return notBuilt(); }

}  // namespace CopyMapManager
