/*
 * Answers questions about dungeons from three sources: the configured rows, the progress in
 * CopyMapManager, and the ids in VariantDataSetInfo up to which the player has come. Nothing here
 * changes any state. A dungeon without a row or progress mostly counts as not reached, with 0 runs
 * left.
 */
#include "config/MapAi.h"
#include "core/print.h"
#include "features/dungeons/FBProg.h"
#include "features/dungeons/FBRequests.h"
#include "features/dungeons/story/CopyMapManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "host/Setup.h"
#include "schema/FBManager.h"
#include "shared/buying/Buying.h"

// How far the player has come in the dungeons.
namespace FBProg {
namespace {

constexpr int64_t fullStars = 2;  // conditions that were met, beside clearing it

// The usual cost stands in when the id has no row, such as 6 for the main line.
int64_t costOf(int64_t dungeonId, int64_t usual) {
  return DungeonBaseNewData.Get(dungeonId) ? CommonUI::ConsumeEnergy(dungeonId) : usual;
}

}  // namespace

// For team and artifact dungeons the stored id itself doesn't count: with a TeamID of 105, 104
// gives true and 105 false. A missing row gives false silently, an unexpected type also prints an
// error.
bool MaxDunegon(int64_t dungeonId) {
  constexpr int64_t team = 4, artifact = 6;
  auto row = DungeonBaseNewData.Get(dungeonId);
  if (!row) return false;
  if (row->Type == MapAi::mainLine) return CopyMapManager::isReached(dungeonId);
  if (row->Type == team) return dungeonId < VariantDataSetInfo::info().TeamID;
  if (row->Type == artifact) return dungeonId < VariantDataSetInfo::info().ArtifactID;
  print_e(str("配置错误", dungeonId));
  return false;
}

// One met condition is enough: (1, 3, id) with a best time for that id. Without conditions the
// answer is false.
bool EntryCondDungeon(int64_t dungeonId) {
  constexpr int64_t needed = 1, dungeon = 3;
  return std::ranges::any_of(
      DungeonBaseNewData.Get(dungeonId).orEmpty().EntryCond, [](const auto& condition) {
        return condition[0] == needed && condition[1] == dungeon &&
               CopyMapManager::progress(condition[2]).orEmpty().m_bestTime != 0;
      });
}

// Unlike in MaxDunegon(), the stored id itself is included.
bool EliteIsOpen(int64_t dungeonId) { return dungeonId <= VariantDataSetInfo::info().EliteID; }
bool bISNoticeElitTili() { return !MaxDunegon(ScriptCallHost::GetGlobalSetupParam("Elite_Pagodalv1")); }

// A dungeon without costs needs no energy; otherwise the fourth number of the first cost is
// compared with the player's.
bool isDungeonCanSweep(int64_t dungeonId) {
  const auto& costs = DungeonBaseNewData.Get(dungeonId).orEmpty().Consume;
  return CopyMapManager::progress(dungeonId).orEmpty().m_starsIndexList.size() >= fullStars &&
         getMainlineHasTimes(dungeonId) > 0 && (costs.empty() || costs[0][3] <= PlayerInfo::me().energy);
}
// Without progress this is 0 and not MaxTime, so such a dungeon can't be swept. One with progress
// must have a row.
int64_t getMainlineHasTimes(int64_t dungeonId) {
  auto dungeon = CopyMapManager::progress(dungeonId);
  return dungeon ? DungeonBaseNewData.Get(dungeonId)->MaxTime - dungeon->m_selfFightCount : 0;
}
// The last match in list order, not the highest id; 0 if there is none.
int64_t ReturnFinalFullStarPassFBId() {
  int64_t last = 0;
  for (const auto& chapter : CopyMapManager::_chapterInfoList())
    for (const auto& dungeon : chapter.m_dungeonInfoList)
      if (dungeon.m_starsIndexList.size() >= fullStars) last = dungeon.m_dungeonID;
  return last;
}

int64_t getMainlineTili() { return costOf(FBManager::GetLatestFBId(), 6); }
int64_t GetElitMaxTili() { return costOf(VariantDataSetInfo::info().EliteID, 12); }

// The first number decides and the second breaks ties: (2, 9) comes before (3, 1). Both ids must
// have rows with at least two numbers in Oder.
bool JudgeDungeonId(int64_t small, int64_t big) {
  const auto &a = DungeonBaseNewData.Get(small)->Oder, &b = DungeonBaseNewData.Get(big)->Oder;
  return std::pair(a[0], a[1]) < std::pair(b[0], b[1]);
}

}  // namespace FBProg
