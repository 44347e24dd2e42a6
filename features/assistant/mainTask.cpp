/*
 * Decides whether the assistant may play the main task, and when to stop trying. mainTask() holds
 * back tasks that the player can't fulfil now or that were left to the player. giveUpIfStuck()
 * must be called again and again during play: it adds up the time without progress in tries and,
 * past the limit, notes the task there, where isForPlayer() finds it.
 */
#include "features/assistant/mainTask.h"

#include <map>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "schema/DungeonManager.h"
#include "schema/TaskManager.h"
#include "shared/buying/Buying.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer::JobRunner {
namespace {

// Where a task is fought: in its dungeon, or in the last one that the player has reached in that chapter.
int64_t dungeonOf(const TaskRow& task) {
  auto dungeon = DungeonBaseNewData.Get(task.mapid);
  if (!dungeon || dungeon->Oder.empty()) return 0;
  auto chapter = StoryDungeonManager::chapter(dungeon->Oder[0]);
  if (!chapter || chapter->m_dungeonInfoList.empty()) return 0;
  // Relies on later dungeons having higher ids: for a task in dungeon 1205 with 1203 as the last
  // one reached, the result is 1203. A result of 0 means unknown, and mainTask() then skips the
  // check of the fight.
  return std::min(task.mapid, chapter->m_dungeonInfoList.back().m_dungeonID);
}

bool canFight(int64_t dungeonId, const std::set<int64_t>& lost) {
  const auto& me = PlayerInfo::me();
  const DungeonBaseNewRow& dungeon = DungeonBaseNewData.Get(dungeonId).orEmpty();
  return me.level >= entryConditions(dungeon).level &&
         PlayerInfo::record().energy >= CommonUI::energyToEnter(dungeonId) &&
         StoryDungeonManager::runsLeftToday(dungeonId) > 0 &&
         (!lost.contains(dungeonId) || DungeonManager::map().ai == MapAi::storyMap ||
          me.battleValue >= dungeon.BattlePoint);
}

using HostTaskManager::Task;

struct Tries {
  Task latest = {};
  double seconds = 0;                 // for which it was played without progress
  double asked = 0;                   // when giveUpIfStuck() was called last
  std::map<int64_t, Task> left = {};  // tasks that were left to the player, by type
};
AccountState<Tries> tries;

int64_t typeOf(const Task& task) { return TaskData.Get(task.id).orEmpty().type; }
bool isSame(const Task& task, const Task& before) {
  return task.id == before.id && task.m_progress == before.m_progress;
}

double patienceHere() {
  enum MapType : int64_t { city, field = 3 };
  const int64_t type = DungeonManager::map().type;
  return type == city || type == field ? 300 : 1800;  // a fight in a dungeon may take long
}

}  // namespace

std::optional<Task> mainTask(const std::set<int64_t>& lostDungeons) {
  enum Target : int64_t { dungeon = 2, level = 5, otherDungeon = 9 };
  auto task = HostTaskManager::GetMainTask();
  if (!task || isForPlayer(task)) return {};
  const TaskRow& row = TaskData.Get(task->id).orEmpty();
  // A task to reach level 50 is held back at level 48, since there is nothing to play for it.
  if (row.target_type == level && row.target_num > PlayerInfo::me().level) return {};
  if (row.target_type == dungeon || row.target_type == otherDungeon)
    if (const int64_t id = dungeonOf(row); id && !canFight(id, lostDungeons)) return {};
  return task;
}

bool giveUpIfStuck(const Task& task) {
  constexpr double rest = 30;  // in a longer pause other jobs have had their turn
  const double now = timer::time(), passed = now - std::exchange(tries->asked, now);
  if (!isSame(task, tries->latest)) {
    tries->latest = task;
    tries->seconds = 0;
    tries->left.erase(typeOf(task));
  } else {
    // A pause counts for 30 seconds at most: calls at 0, 10 and 130 seconds add up to 40, not 130.
    tries->seconds += std::min(passed, rest);
  }
  if (tries->seconds <= patienceHere()) return false;
  // Kept with its progress, so the task is free again as soon as that changes. There is one entry
  // per type, and a newer task of the type replaces it.
  tries->left[typeOf(task)] = task;
  HostTaskManager::SetAutoTaskFlag(false);
  return true;
}
bool isForPlayer(const std::optional<Task>& task) {
  const auto before = task ? lookUp(tries->left, typeOf(*task)) : nullptr;
  return before && isSame(*task, *before);
}
void tryAllAnew() { *tries = {}; }

}  // namespace layer::JobRunner
