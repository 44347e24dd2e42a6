#include "features/assistant/mainTask.h"

#include "config/MapAi.h"
#include "core/timer.h"
#include "schema/FBManager.h"
#include "schema/TaskManager.h"
#include "shared/buying/Buying.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace AiFridayHost {
namespace {

// Where a task is fought: in its dungeon, or in the last one that the player has reached in that chapter.
int64_t dungeonOf(const TaskRow& task) {
  auto dungeon = DungeonBaseNewData.Get(task.mapid);
  if (!dungeon || dungeon->Oder.empty()) return 0;
  auto chapter = CopyMapManager::chapter(dungeon->Oder[0]);
  if (!chapter || chapter->m_dungeonInfoList.empty()) return 0;
  return std::min(task.mapid, chapter->m_dungeonInfoList.back().m_dungeonID);
}

bool canFight(int64_t dungeonId, const std::set<int64_t>& lost) {
  const auto& me = PlayerInfo::me();
  const DungeonBaseNewRow& dungeon = DungeonBaseNewData.Get(dungeonId).orEmpty();
  return me.level >= entryConditions(dungeon).level &&
         PlayerInfo::record().energy >= CommonUI::ConsumeEnergy(dungeonId) &&
         CopyMapManager::DungeonLeftCond(dungeonId) > 0 &&
         (!lost.contains(dungeonId) || FBManager::map().ai == MapAi::mainLine ||
          me.battleValue >= dungeon.BattlePoint);
}

}  // namespace

std::optional<HostTaskManager::Task> mainTask(const std::set<int64_t>& lostDungeons) {
  enum Target : int64_t { dungeon = 2, level = 5, otherDungeon = 9 };
  auto task = HostTaskManager::GetMainTask();
  if (!task) return {};
  const TaskRow& row = TaskData.Get(task->id).orEmpty();
  if (row.target_type == level && row.target_num > PlayerInfo::me().level) return {};
  if (row.target_type == dungeon || row.target_type == otherDungeon)
    if (const int64_t id = dungeonOf(row); id && !canFight(id, lostDungeons)) return {};
  return task;
}

bool Headway::isMissing(const HostTaskManager::Task& task) {
  constexpr double patience = 300, pause = 10, rest = 1800;  // seconds
  const double now = timer::time();
  if (task.id != task_ || task.m_progress != progress_ || now - asked_ > pause) since_ = now;
  task_ = task.id;
  progress_ = task.m_progress;
  asked_ = now;
  if (now - since_ <= patience) return false;
  tryAgain_ = now + rest;
  return true;
}
bool Headway::wasMissing(const std::optional<HostTaskManager::Task>& task) const {
  return task && task->id == task_ && task->m_progress == progress_ && timer::time() < tryAgain_;
}

}  // namespace AiFridayHost
