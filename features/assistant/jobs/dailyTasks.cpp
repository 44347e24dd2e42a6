#include <set>

#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/mainTask.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using namespace JobRunner;

// The tasks of the day: bounties, and those of the guild. The host plays them.
namespace {

// The steps of both jobs.
enum : int64_t { works = 1, refusal, waits };  // `refusal` ends the job

// The next task comes by itself. If none comes, or the host is stuck, other jobs have their turn.
int64_t workOn(const std::optional<HostTaskManager::Task>& task) {
  if (!task) return step() == waits ? onceThere(false, waits) : int64_t{waits};
  if (giveUpIfStuck(*task)) return AssistantJob::nothingNow;
  const int64_t mark = HostTaskManager::GetTaskAutoMark(task->id);
  if (mark != 1 && mark != 2) HostTaskManager::DealTask(task->id);
  return works;
}
bool giveWayIfDue() {
  if (!mustGiveWay()) return false;
  HostTaskManager::SetAutoTaskFlag(false);
  return true;
}

// Bounties

AssistantJob::Answer bountiesLeft() {
  return TaskManager::bountiesLeft() ? AssistantJob::yes : AssistantJob::no;
}
AssistantJob::Answer canPlayBounties() {
  return isForPlayer(HostTaskManager::GetBountyTask()) ? AssistantJob::no : bountiesLeft();
}
int64_t playBounties(int64_t /*at*/) {
  if (bountiesLeft() == AssistantJob::no) return AssistantJob::done;
  if (giveWayIfDue()) return AssistantJob::gaveWay;
  return workOn(HostTaskManager::GetBountyTask());
}
const AssistantJob bounties{
    {.id = 1,
     .able = canPlayBounties,
     .step = playBounties,
     .eachMinute = drinkPotion,
     .done = [] { return bountiesLeft() == AssistantJob::no ? AssistantJob::yes : AssistantJob::no; },
     .restCosts = TaskManager::costOfRemainingBounties,
     .finishRest = TaskManager::finishBounties}};

// The guild's tasks are a chain with a reward for each of its parts.

constexpr int64_t guildJob = 2;

int64_t taskNumber() { return HostTaskManager::GetCurrentGuildTaskSchedule(); }
bool tasksLeft() { return taskNumber() <= GuildTaskNewData.rows().size(); }
AccountState<std::set<int64_t>> claimed;  // parts whose reward was asked for, whatever the answer
int64_t partToClaim() {                   // 0: none
  const auto taken = HostTaskManager::GetGuildTaskStageReward();
  for (int64_t part = 1; part <= TaskManager::guildTaskStage().stages; ++part)
    if (!contains(taken, part) && !claimed->contains(part)) return part;
  return 0;
}
AssistantJob::Answer guildTasksLeft() {
  return PlayerInfo::isInGuild() && (tasksLeft() || partToClaim()) ? AssistantJob::yes : AssistantJob::no;
}

AssistantJob::Answer canPlayGuildTasks() {
  return isForPlayer(HostTaskManager::GetGuildTask()) ? AssistantJob::no : guildTasksLeft();
}

bool acceptTask(After after = {}) { return send(msg::U2GS_AcceptGuildTask{}, quietly, std::move(after)); }
int64_t playGuildTasks(int64_t at) {
  if (at == refusal) return AssistantJob::nothingNow;
  if (guildTasksLeft() == AssistantJob::no) return AssistantJob::done;
  if (giveWayIfDue()) return AssistantJob::gaveWay;
  const auto task = HostTaskManager::GetGuildTask();
  if (!tasksLeft()) {
    const int64_t part = partToClaim();
    if (send(msg::U2GS_GetGuildTaskPartReward{.m_part_id = part}, quietly)) {
      claimed->insert(part);
      await(msg::GS2U_GetGuildTaskPartRewardRet::id);
    }
  } else if (task || taskNumber() || at == waits) {
    return workOn(task);
  } else if (acceptTask()) {
    await(msg::GS2U_AcceptGuildTaskRet::id);
    return waits;
  }
  return at;
}

Cost restOfGuildTasks() {
  return {CurrencyItem::boundDiamonds, PlayerInfo::isInGuild() ? TaskManager::guildTaskStage().price : 0};
}
void completeGuildTasks() {
  constexpr int64_t several = 2;
  if (tasksLeft()) send(msg::U2GS_QuickCompleteGuildTask{.m_type = several, .m_cur_rid = taskNumber()});
}
// The host hears of an accepted task some time after the answer. Until then another one can't be accepted.
AccountState<double> isToldBy;
void completeOnceTold() {
  constexpr std::string_view tag = "AssistantFinishesGuildTasks";
  timer::cancelDelay(tag);
  if (taskNumber()) return completeGuildTasks();
  if (timer::time() < *isToldBy) timer::delay(0.5, completeOnceTold, tag);
}
void finishGuildTasks() {
  if (!PlayerInfo::isInGuild()) return;
  if (taskNumber() || HostTaskManager::GetGuildTask() || timer::time() < *isToldBy) return completeOnceTold();
  acceptTask({.then = completeOnceTold});
}

void GS2U_AcceptGuildTaskRet(const msg::GS2U_AcceptGuildTaskRet& reply) {
  constexpr double patience = 10;
  // The server would refuse the same again a second later: other jobs come first.
  if (refused(reply.m_err_code)) return setStep(guildJob, refusal);
  *isToldBy = timer::time() + patience;
}
const Handlers handlers{GS2U_AcceptGuildTaskRet};

const AssistantJob guildTasks{
    {.id = guildJob,
     .able = canPlayGuildTasks,
     .step = playGuildTasks,
     .eachMinute = drinkPotion,
     .done = [] { return tasksLeft() ? AssistantJob::no : AssistantJob::yes; },
     .restCosts = restOfGuildTasks,
     .finishRest = finishGuildTasks,
     .forget = [] { claimed->clear(); }}};

}  // namespace
}  // namespace layer
