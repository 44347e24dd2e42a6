/*
 * Works out what a row of rewards gives, which tasks of the ladder can be claimed, and when their
 * red points show. Nothing is stored here: states are derived at each call from the season that
 * LadderManager holds, the task table and the requests still under way. A claim goes to the
 * server, the reply adds the task's id to the season's list, and tellScreens makes the new state
 * known. The task lists and the red points both rest on stateOf, so they agree on what is ready.
 */
#include "features/ladder/LadderRewardManager.h"

#include "config/columns.h"
#include "config/lastReached.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/WorldAuctionManager.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "host/Texts.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using LadderManager::season;
using ScriptCallHost::phrase;

namespace LadderRewardManager {
namespace {

// The player has asked for the reward, and the server hasn't answered yet: it shows as taken.
bool isClaimUnderWay(int64_t task) { return isUnderWay(msg::U2GS_King1v1TaskAward{task}); }

// An error leaves the season's list as it was, so the task isn't recorded as taken. The screens
// are told in both cases, since they have shown it as taken while the request was under way.
void GS2U_King1v1TaskAwardRet(const msg::GS2U_King1v1TaskAwardRet& reply) {
  if (succeeded(reply.m_err_code))
    if (auto now = LadderManager::seasonToChange()) now->m_award_tasks.push_back(reply.m_task_id);
  LadderManager::tellScreens();
}
const Handlers handlers{GS2U_King1v1TaskAwardRet};

// With the groups {3, 501, 1, 2} and {4, 502, 1, 1}, month 3 gives two of item 501, bound. A month
// without a group gives an empty list.
List<ItemCellData> trophiesIn(const KingRewardRow& row, int64_t ofMonth) {
  List<ItemCellData> trophies;
  for (const auto& [month, item, isBound, count] : rowsOf<4>(row.CupAward))
    if (month == ofMonth) trophies.push_back({.m_itemId = item, .m_itemNum = count, .m_bind = isBound});
  return trophies;
}

List<ItemCellData> rewardsByLevel(const KingRewardRow& row) {
  const auto level = tier(row);
  return level ? CommonUI::rewards(row.Award, level) : List<ItemCellData>();
}

// ---- tasks: those of the day give all trophies of the month, those of the whole season none ----

enum Kind { today, wholeSeason, grade, none };
// 1 to 1099 are tasks of the day, 1100 to 1999 of the season, 2000 to 2999 of grades. Each test
// relies on those before it, so their order matters. The lists and the red points leave out none.
Kind kindOf(int64_t task) {  // they are numbered by kind
  if (task < 1 || task >= 3000) return none;
  if (task < 1100) return today;
  return task < 2000 ? wholeSeason : grade;
}
// Kinds other than the two for fights are measured by the grade, so callers sort out none first.
// shownTask may ask before there is a season; an empty one then stands in.
int64_t progress(Kind kind) {
  const auto& now = season().orEmpty();
  return kind == today ? now.m_day_fight_times : kind == wholeSeason ? now.m_season_fight_times : now.m_grade;
}
// The second number is how many fights are needed or, for a grade, the id of its row. stateOf
// checks the size itself, because a missing target, 0 here, would count as reached at once.
int64_t target(const LMatch1v1TaskRow& task) { return task.CondPara.size() > 1 ? task.CondPara[1] : 0; }
// Taken tasks are caught before progress is compared, as they have reached their target too: 7
// fights of 5 would make them ready again.
TaskShown::State stateOf(const LMatch1v1TaskRow& task) {
  if (!season()) return TaskShown::doing;
  if (contains(season()->m_award_tasks, task.ID) || isClaimUnderWay(task.ID)) return TaskShown::claimed;
  const bool isReached = task.CondPara.size() > 1 && progress(kindOf(task.ID)) >= target(task);
  return isReached ? TaskShown::ready : TaskShown::doing;
}
bool anyReady(bool ofGrades) {
  return std::ranges::any_of(LMatch1v1TaskData.rows(), [=](const LMatch1v1TaskRow& task) {
    const Kind kind = kindOf(task.ID);
    return kind != none && (kind == grade) == ofGrades && stateOf(task) == TaskShown::ready;
  });
}

// Tasks of the day also give what is in a box: it depends on how many floors of the
// dragon tower the player has passed.
List<ItemCellData> boxOf(const LMatch1v1TaskRow& task) {
  List<ItemCellData> items;
  // Either value can be empty, and then the box gives nothing. A group counts only if both match:
  // {2, 3, item, 1, 10} needs box 2 and level 3.
  const auto box = lastReached(task.Hierarchy, DragonTowerManager::floorsPassed()), level = tier(task);
  if (box && level)
    for (const auto& [ofBox, ofLevel, item, isBound, count] : rowsOf<5>(task.AwardBoxNewTwo))
      if (ofBox == *box && ofLevel == *level)
        items.push_back({.m_itemId = item, .m_itemNum = count, .m_bind = isBound});
  return items;
}
TaskShown shownTask(const LMatch1v1TaskRow& task) {
  const Kind kind = kindOf(task.ID);
  TaskShown shown{.state = stateOf(task), .id = task.ID};
  if (kind == grade) {
    const auto& row = LMatch1v1BaseData.Get(target(task)).orEmpty();
    if (!row.Name.empty()) shown.text = phrase("NEW_1v1_Des115", phrase(row.Name));
    if (!row.Photo.empty()) shown.sprite = "Atlas59/" + row.Photo;
  } else {
    shown.text = phrase(
        kind == today ? "NEW_1v1_Des154" : "NEW_1v1_Des117", target(task), progress(kind), target(task));
    shown.progress = str(phrase("NEW_1v1_Des116"), target(task));
  }
  if (kind == today) {
    shown.rewards = boxOf(task);
    for (const auto& trophy : trophiesIn(task, LadderManager::month())) shown.rewards.push_back(trophy);
  }
  // A grade's row goes through rewardsOfRow, which puts at most one trophy first. For a task of
  // the day that would add its first trophy a second time, so the other kinds take the level's
  // part alone.
  for (const auto& item : kind == grade ? rewardsOfRow(task) : rewardsByLevel(task))
    shown.rewards.push_back(item);
  return shown;
}
// Tasks whose reward waits come first, then those whose reward was taken, then the others. A task keeps its
// place until the server has agreed to give the reward.
List<TaskShown> tasks(bool ofGrades) {
  List<TaskShown> all;
  for (const auto& task : LMatch1v1TaskData.rows())
    if (const Kind kind = kindOf(task.ID); kind != none && (kind == grade) == ofGrades)
      guarded([&] { all.push_back(shownTask(task)); });
  // Pairs compare by place, then by id: claimed 2001, unfinished 2002 and ready 2003 come out as
  // 2003, 2001, 2002. A claim under way already has the state claimed, so it is asked for
  // separately here, or the task would move at the press.
  std::ranges::stable_sort(all, {}, [](const TaskShown& task) {
    const bool isReady = task.state == TaskShown::ready || isClaimUnderWay(task.id);
    const int64_t place = isReady ? 0 : task.state == TaskShown::claimed ? 1 : 2;
    return std::pair(place, task.id);
  });
  return all;
}

}  // namespace

std::optional<int64_t> tier(const KingRewardRow& row) {
  return lastReached(row.OrderReward, ServerValueManager::info().worldLevel);
}
List<ItemCellData> rewardsOfRow(const KingRewardRow& row) {
  return rewardsOfRow(row, LadderManager::month());
}
// Keeps the first trophy of the month only. The check matters: resize(1) on an empty list would
// add a blank item.
List<ItemCellData> rewardsOfRow(const KingRewardRow& row, int64_t month) {
  List<ItemCellData> items = trophiesIn(row, month);
  if (!items.empty()) items.resize(1);
  for (const auto& item : rewardsByLevel(row)) items.push_back(item);
  return items;
}
int64_t trophyOf(int64_t place) {
  const auto trophies = trophiesIn(LMatch1v1RankingData.Get(place).orEmpty(), LadderManager::month());
  return trophies.empty() ? 0 : trophies[0].m_itemId;
}

List<TaskShown> gradeTasks() { return tasks(true); }
List<TaskShown> fightTasks() { return tasks(false); }
// A second press before the reply sends nothing. tellScreens comes after the send, so that the
// redraw finds the request under way and shows the task as taken.
void claim(int64_t task) {
  if (isClaimUnderWay(task)) return;
  send(msg::U2GS_King1v1TaskAward{task}, each);
  LadderManager::tellScreens();
}

bool gradesAreRed() { return anyReady(true); }
bool fightsAreRed() { return anyReady(false); }
// An auction that belongs to another function doesn't turn this red.
bool auctionIsRed() { return WorldAuctionManager::functionOfAuction() == LadderManager::gate.functionId; }
bool rewardsAreRed() { return gradesAreRed() || fightsAreRed() || auctionIsRed(); }

static void openRewards(int64_t tab) { LadderRewardPanel.Open(tab); }
static void openReport(int64_t report) { LadderHistoryPanel.Open(report); }

}  // namespace LadderRewardManager

namespace King1V1AwardManager = LadderRewardManager;  // its name outside the layer
MODULE(
    "ui/1V1AwardPanel/King1V1AwardManager", King1V1AwardManager, knownAs("OpenAwardPanel", openRewards),
    knownAs("OpenBattleReportPanel", openReport))

}  // namespace layer
