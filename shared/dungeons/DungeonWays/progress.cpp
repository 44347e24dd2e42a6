/*
 * Answers from table rows and the server's values whether a dungeon is done or open, how many runs
 * are left, and which was won with all stars. Nothing here changes any progress.
 */
#include "config/MapAi.h"
#include "core/print.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/player/ServerValueManager.h"

// How far the player has come in the dungeons.
namespace layer::DungeonWays {

bool countsAsDone(int64_t dungeonId) {
  auto row = DungeonBaseNewData.Get(dungeonId);
  if (!row) return false;
  if (row->Type == MapAi::storyMap) return StoryDungeonManager::isReached(dungeonId);
  // The reached dungeon is the one still to be passed, hence the strict comparison: with 12
  // reached, 11 counts as done and 12 doesn't. isEliteOpen() includes the reached one.
  if (row->Type == teamDungeons) return dungeonId < ServerValueManager::info().teamDungeonReached;
  if (row->Type == artifactDungeons) return dungeonId < ServerValueManager::info().artifactDungeonReached;
  printError(str("配置错误", dungeonId));
  return false;
}

bool isEliteOpen(int64_t dungeonId) { return dungeonId <= ServerValueManager::info().eliteReached; }
int64_t storyRunsLeft(int64_t dungeonId) {
  auto dungeon = StoryDungeonManager::progress(dungeonId);
  // With 3 runs allowed and 1 fought, 2 are left; a dungeon without progress gives 0.
  return dungeon ? DungeonBaseNewData.Get(dungeonId)->MaxTime - dungeon->m_selfFightCount : 0;
}
int64_t lastWithAllStars() {
  constexpr int64_t fullStars = 2;  // conditions that were met, beside clearing it
  int64_t last = 0;
  // Each match replaces the one before, so the order of the lists decides, not the highest id.
  for (const auto& chapter : StoryDungeonManager::allChapters())
    for (const auto& dungeon : chapter.m_dungeonInfoList)
      if (dungeon.m_starsIndexList.size() >= fullStars) last = dungeon.m_dungeonID;
  return last;
}

}  // namespace layer::DungeonWays
