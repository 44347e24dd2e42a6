/*
 * Joins the host's task system to the screens. The host reports progress and finished tasks; these
 * become events for the screens, and a finished task also leads to follow-ups by its type, such as
 * a chapter title, a guide or an offer of a reward. The rest answers questions about bounties and
 * guild tasks from the host's state and the tables, and sends the requests to finish them. A
 * flight to a task takes two steps: setFlight notes it, and the server's reply uses the note up.
 */
#include "shared/tasks/TaskManager.h"

#include "config/ServerValueKind.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/GuideTask.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/DayMarks.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/VipManager.h"
#include "shared/tasks/TaskManagerPrivate.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace TaskManager {
namespace {

using PlayerInfo::me;

// What to do once the server has answered the request to fly. There is one at a time: a new
// setFlight replaces the last.
struct Flight {
  int64_t taskId = 0;
  bool changesMap = false;
  Callback<> then = {};
};
AccountState<Flight> flight;

// What the host tells

void tellTaskList() { eventHub::emit(changed); }
// The arguments are dropped, since the event carries no details and its listeners read the present
// state themselves.
void tellProgress(int64_t /*taskId*/, int64_t /*progress*/) { eventHub::emit(changed); }
void tellActivities() { eventHub::emit(changed); }
void tellActivity(int64_t /*activeId*/) { eventHub::emit(changed); }

void showNextChapter(const TaskRow& task) {
  if (task.reward_chapter.empty()) return;
  // Only the first entry of the column counts. With chapter 3, number 5 and last 5, the title of
  // chapter 4 opens; with number 4 of 5 nothing happens.
  const auto [chapter, number, last] = columns<3>(task.reward_chapter[0]);
  if (number == last)
    PopupManager::openInTurn(PopupManager::aheadOfAll, [next = chapter + 1] {
      PopupManager::awaitOpener();
      ChapterTitlePanel.Open(next);
    });
}

void showGuide(const TaskRow& task) {
  // A guide of 0 means none, and one already learned isn't played again.
  if (task.guide_finishtask > 0 && !GuideTask::isLearned(task.guide_finishtask))
    GuideManager::execOnMenu(task.guide_finishtask);
}

void goOnAfterStory(int64_t taskId) {
  eventHub::emit("checkTuJianTaskComplete", taskId);
  // Offers the first recharge after one configured task, unless the player has made it already.
  if (taskId == ScriptCallHost::GetGlobalSetupParam("FirstCharge_Level_text1") &&
      !callFeature("FirstOrDayRechargeManager.HasFirstRecharge").truth())
    timer::delay(
        2, [] { callFeature("FirstOrDayRechargeManager.OpenPanel", {1}); }, "TaskCompleteShowFirstCharge");
}

// Two of today's values: the number of the current bounty, and how many draws are left.
constexpr ServerValue bountyOfToday{valueOfToday, 78}, draws{valueOfToday, 79};

// Turns an update of the draws into drawsChanged, which BountyDrawPanel and TaskChapterPanel
// redraw on.
const HearsServerValue drawsToldAnew{
    draws.type, draws.index, [](int64_t) { eventHub::emit(drawsChanged); }, HearsServerValue::updates};

void goOnAfterBounty() {
  timer::delay(1, [] {
    eventHub::emit("SetExpBtnAble");
    eventHub::emit(bountyFinished);
  });
  // Goes on only at multiples of bountiesOfDraw. If that were 5, bounties 5 and 10 would lead to
  // an offer and 6 would end here.
  if (currentBounty() % bountiesOfDraw != 0) return;
  auto offer = [] {
    // Asked when the delayed call runs, not when it is planned, as the screen may have closed or a
    // guide begun in between.
    if (TaskChapterPanel.isOpen() && !ScriptCallHost::UIIsOpenByName("GuidePanel")) offerBountyDraw();
  };
  ScriptCallHost::PostCallScriptFunction(offer, 4);
}

void offerPartReward(int64_t part, int64_t size) {
  // Comes before the check of the assistant, so the flag is cleared even when no question is
  // shown.
  HostTaskManager::SetAutoTaskFlag(false);
  if (AssistantManager::assistantIsPlaying()) return;
  CommonNotice::confirm(
      {.title = ScriptCallHost::phrase("Demon_BaseDesc8"),
       .content =
           ScriptCallHost::phrase("您已完成第{0}阶段{1}环任务，可领取额外奖励，是否前往领取？", part, size),
       .buttons =
           {{ScriptCallHost::phrase("CANCEL"), {}, "Atlas00/H00_btn_da01"},
            {ScriptCallHost::phrase("SURE"), [] { openChapters(guildPage); }}},
       .news = {{"bounty stage"}}});
}
void goOnAfterGuildTask() {
  eventHub::emit(guildTaskFinished);
  const GuildTasks now = guildTaskStage();
  // Goes on only at the last task of a stage, where one is left counting the current one. The
  // schedule is asked as well, because guildTaskStage treats 0 as 1.
  if (!HostTaskManager::GetCurrentGuildTaskSchedule() || now.left != 1) return;
  // `now` is copied, so the question names the stage that was just finished even if the schedule
  // moves on during the delay.
  auto offer = [now] {
    PopupManager::openInTurn(PopupManager::afterAll, [now] { offerPartReward(now.stage, now.stageSize); });
  };
  ScriptCallHost::PostCallScriptFunction(offer, 4);
}

void goOnAfterTask(int64_t taskId, bool /*isMultiple*/) {
  eventHub::emit(changed);
  auto task = TaskData.Get(taskId);
  // A task without a row has already caused `changed`, but has no type or guide to follow up.
  if (!task) return;
  for (auto show : {showNextChapter, showGuide}) guarded([&] { show(*task); });
  if (task->type == story) goOnAfterStory(taskId);
  if (task->type == bounty) goOnAfterBounty();
  if (task->type == guild) goOnAfterGuildTask();
}

// The flight to a task

void GS2U_TaskFlyToDestRet(const msg::GS2U_TaskFlyToDestRet& reply) {
  if (reply.m_err_code) {
    *flight = {};
    constexpr int64_t noWings = 105;
    if (reply.m_err_code == noWings)
      ShopManager::openQuickPurchase(ScriptCallHost::GetGlobalSetupTextParam2ByIndexIJ("Flying_Shoes", 0, 0));
    else refused(reply.m_err_code);
    return;
  }
  if (flight->changesMap) {  // the host goes on with the task over there
    // The row is looked up before the flight is cleared, which would lose the task's id. Any
    // `then` is dropped on this path without being called.
    auto task = TaskData.Get(flight->taskId);
    *flight = {};
    HostTaskManager::SetLastDealTaskType(task ? task->type : 0);
    return HostTaskManager::SetAutoTaskFlag(true);
  }
  HostTaskManager::EndCurTask();
  auto arrive = [] {
    // The flight is emptied before its callback runs, so a callback that sets out on a new flight
    // doesn't have it wiped.
    if (flight->then) std::exchange(*flight, {}).then();
  };
  timer::delay(0.2, arrive, "OnGS2U_TaskFlyToDestRet");
}

const Handlers handlers{GS2U_TaskFlyToDestRet};
void reg() { handlers.reg(); }  // these handlers stay registered after a logout

// The host may call these as well.
void closeTasks() { TaskPanel.Close(); }
void openTaskPanel() { TaskPanel.Open(); }
void openLevelUpPanel() { PlayerLevelUpPanel.Open(); }
void refreshAutoMark() { eventHub::emit(changed); }
void refreshTeam() { eventHub::emit(changed); }
void clearData() {}  // nothing to do: screens keep no copies

}  // namespace

// Main, bounty and guild task come first, in this order and where they exist; the branch tasks
// follow.
List<HostTaskManager::Task> heldTasks() {
  List<HostTaskManager::Task> all;
  for (const auto& task :
       {HostTaskManager::GetMainTask(), HostTaskManager::GetBountyTask(), HostTaskManager::GetGuildTask()})
    if (task) all.push_back(*task);
  for (const auto& task : HostTaskManager::GetBranchTasks()) all.push_back(task);
  return all;
}

std::string progress(const HostTaskManager::Task& task) {
  auto row = TaskData.Get(task.id);
  // The target counts as at least 1, also when the row is missing, so the text never reads "0/0".
  return str(task.m_progress, "/", row ? std::max<int64_t>(row->target_num, 1) : 1);
}

bool isActiveOpen(int64_t activeId) {
  if (HostTaskManager::GetActiveNeedLevel(activeId) > me().level) return false;
  int64_t function = HostTaskManager::GetActiveOpenaction(activeId);
  // 0 means that no function is tied to the activity, so the level alone decides. A positive
  // function must be unlocked, and a negative one keeps the activity closed.
  return function == 0 || (function > 0 && !GuideManager::isLocked(function));
}

void refreshTasks() { eventHub::emit(changed); }
void advanceMainTask() {
  if (auto task = HostTaskManager::GetMainTask())
    send(msg::U2GS_TaskProgressUpdate{.m_taskID = task->id, .m_progress = 1});
}

// Call this before the reply can arrive, since GS2U_TaskFlyToDestRet reads what is stored here.
void setFlight(int64_t taskId, bool changesMap, Callback<> then) {
  *flight = {taskId, changesMap, std::move(then)};
}

// The three arguments are lower bounds, and a piece that just meets them counts. The result starts
// with the lowest score.
List<msg::BagItemRecord> piecesToTurnIn(int64_t quality, int64_t order, int64_t star) {
  constexpr int64_t equipment = 8;
  List<msg::BagItemRecord> pieces;
  for (const auto& item : ItemBags::itemsIn(BagType::BagNormal)) {
    if (ScriptCallHost::GetItemType(item.m_cfg_id) != equipment) continue;
    auto piece = EquipManager::pieceOf(item.m_id);
    if (piece && quality <= piece->m_character && order <= EquipManager::orderOf(item.m_cfg_id) &&
        star <= piece->m_star)
      pieces.push_back(item);
  }
  // The pointer-like result can be dereferenced in the sort because the loop above kept only items
  // for which pieceOf found a piece.
  std::ranges::sort(pieces, {}, [](const msg::BagItemRecord& item) {
    return EquipManager::pieceScore(*EquipManager::pieceOf(item.m_id));
  });
  return pieces;
}

// Counts `left` and `price` from the current task to the end of its stage. With parts 1, 1, 1, 2
// and prices 10, 20, 30, 40, a schedule of 2 gives stage 1 of size 3, with 2 left for 50. The last
// row's part serves as the number of stages, so the rows must be in the order of their parts.
GuildTasks guildTaskStage() {
  const auto& rows = GuildTaskNewData.rows();
  if (rows.empty()) return {};
  const int64_t stages = rows.back().Part,
                now = std::max<int64_t>(HostTaskManager::GetCurrentGuildTaskSchedule(), 1);
  // Past the last row the stage is one more than there are, which makes isPartDone true for each
  // part up to the last.
  if (now > rows.size()) return {.stage = stages + 1, .stages = stages, .row = 1};
  GuildTasks tasks{.stage = rows[now - 1].Part, .stages = stages, .row = now};
  for (int64_t number = 1; const auto& row : rows) {
    if (row.Part == tasks.stage) {
      // The old size is 0 just at the stage's first row, and that row's number becomes the start.
      if (!tasks.stageSize++) tasks.stageStart = number;
      if (number >= now) {
        ++tasks.left;
        tasks.price += row.NeedYB;
      }
    }
    ++number;
  }
  return tasks;
}

// Returns false without sending if the count is below 1, the VIP level is too low for more than
// one task, or the diamonds don't suffice. The last two tell the player why or where to get more.
bool completeGuildTasks(int64_t count, int64_t price, const WayBack& way) {
  if (count < 1) return false;
  if (count > 1 &&
      VipManager::levelInForce() < ScriptCallHost::GetGlobalSetupParam("Bountytask_ShowHandVIP")) {
    say("Bountytask_Desc9");
    return false;
  }
  // Bound and ordinary diamonds are added up, so 30 of one and 20 of the other cover a price of
  // 50.
  int64_t diamonds =
      PlayerInfo::amountOf(CurrencyType::diamonds) + PlayerInfo::amountOf(CurrencyType::boundDiamonds);
  if (price > diamonds) {
    ItemWayManager::show(CurrencyItem::diamonds, way);
    return false;
  }
  enum Scope : int64_t { one = 1, all };
  // The count itself isn't sent: 1 becomes `one` and anything above becomes `all`. Finishing a
  // stage with one task left is therefore the same as finishing one, and needs no VIP level.
  return send(msg::U2GS_QuickCompleteGuildTask{
      .m_type = count == 1 ? one : all, .m_cur_rid = HostTaskManager::GetCurrentGuildTaskSchedule()});
}

bool guildTasksAreRed() {
  if (!guildTasks.isOpen() || !ServerValueManager::isNewDayFor("FirstOpenGuideTask")) return false;
  int64_t now = HostTaskManager::GetCurrentGuildTaskSchedule();
  // A schedule within the table is reason enough. At 0 or past the end, it depends on whether a
  // stage's reward hasn't been taken.
  if (1 <= now && now <= GuildTaskNewData.rows().size()) return true;
  const auto taken = HostTaskManager::GetGuildTaskStageReward();
  for (int64_t stage = 1; stage <= guildTaskStage().stages; ++stage)
    if (!contains(taken, stage)) return true;
  return false;
}

// A part's last task stays the current one after it is done, until the guild gives the next. Whoever has left
// the guild has no task either, but hasn't done it.
bool isPartDone(int64_t part) {
  const GuildTasks now = guildTaskStage();
  const bool hasEnded = PlayerInfo::isInGuild() && now.left == 1 &&
                        HostTaskManager::GetCurrentGuildTaskSchedule() > 0 &&
                        !HostTaskManager::GetGuildTask();
  // Earlier parts are done in any case; the current one needs hasEnded. In stage 3, parts 1 and 2
  // are done.
  return part < now.stage || (part == now.stage && hasEnded);
}
bool hasPartReward() {
  const auto taken = HostTaskManager::GetGuildTaskStageReward();
  return guildTasks.isOpen() && std::ranges::any_of(GuildTaskPartData.rows(), [&](const PartAwardRow& part) {
           return isPartDone(part.ID) && !contains(taken, part.ID);
         });
}

int64_t currentBounty() { return bountyOfToday(); }
int64_t bountiesLeft() {
  constexpr int64_t ofADay = 20;
  // Counts the current bounty too: number 1 leaves 20, number 20 leaves 1, and 21 leaves none.
  return std::max<int64_t>(0, ofADay + 1 - currentBounty());
}
Cost costOfRemainingBounties() {  // 0 if the player has no bounty now
  constexpr int64_t price = 10;
  // At bounty 18 three are left, which cost 30.
  return {CurrencyItem::boundDiamonds, HostTaskManager::GetBountyTask() ? bountiesLeft() * price : 0};
}
void finishBounties() {
  constexpr int64_t all = 1;
  // Without a bounty in hand nothing is sent, as the message needs its id.
  if (const auto task = HostTaskManager::GetBountyTask())
    send(msg::U2GS_BountyTaskFastFinish{.m_type = all, .m_task_id = task->id}, until(currentBounty));
}
int64_t bountyDraws() { return draws(); }
void offerBountyDraw() {
  PopupManager::openInTurn(PopupManager::afterAll, [] { BountyDrawPanel.Open(); });
}

void openChapters(int64_t page, Callback<> closed) { TaskChapterPanel.Open({page, std::move(closed)}); }

// A jump to either function opens the matching tab, and closing the screen leads back to where the
// jump came from.
const JumpTarget jumps[]{
    {{bounties.functionId}, [](const JumpRequest& to) { openChapters(bountyPage, to.back); }},
    {{guildTasks.functionId}, [](const JumpRequest& to) { openChapters(guildPage, to.back); }}};

}  // namespace TaskManager

MODULE(
    "manager/TaskManager", TaskManager, reg, knownAs("TaskListMsgCall", tellTaskList),
    knownAs("TaskProgressUpdateMsgCall", tellProgress), knownAs("TaskCompleteMsgCall", goOnAfterTask),
    knownAs("activeInfoListMsgCall", tellActivities), knownAs("activeInfoUpdateMsgCall", tellActivity),
    isActiveOpen, knownAs("CloseUI", closeTasks), knownAs("activeMainToggle", openTaskPanel),
    openLevelUpPanel, refreshAutoMark, knownAs("RefreshTeamPanel", refreshTeam),
    knownAs("RefreshAllTask", refreshTasks), clearData, setFlight,
    knownAs("OpenTaskChapterPanel", openChapters), knownAs("GetGuildTaskRedPoint", guildTasksAreRed),
    knownAs("RequestUpdataTaskProcress", advanceMainTask))

}  // namespace layer
