/*
 * Keeps what the server tells about the ground and answers the screens from it. Handlers write
 * into two stores, `account` for the event and its tasks and `theFight` for the running fight, and
 * then emit `changed`, upon which screens read again through state(), tasks() and fight().
 * Requests go the other way through openScreen(), enter(), claim() and rise(); except for rise(),
 * they change nothing here until the server replies. The constants in between hook the feature
 * into the menu, the maps, the jumps and the daily opening.
 */
#include "features/arenas/ashura/AshuraManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/arenas/BattleEnd.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Arenas.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/StageNews.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/start/SceneReports.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam;

namespace AshuraManager {
namespace {

struct State {
  std::optional<msg::GS2U_AshuraState> latestState;
  std::optional<msg::GS2U_AshuraAchieveInfo> deeds;
  List<int64_t> reached;  // ids of tasks, claimed or not
};
AccountState<State> account;
MapState<Fight> theFight;

bool isHere() { return DungeonManager::map().ai == MapAi::ashura; }
void emitChanged() { eventHub::emit(changed); }

// Needs account->deeds to be set, which tasks() checks before it calls this. Kinds from 1 to 4
// pick from the list in its order, so 3 reads m_winNum; any other kind reads m_killNum.
int64_t progressOf(int64_t kind) {
  using Deeds = msg::AshuraDeeds;
  constexpr int64_t Deeds::* counters[] = {
      &Deeds::m_totalNum, &Deeds::m_totalScore, &Deeds::m_winNum, &Deeds::m_totalKillNum};
  const bool isTotal = 1 <= kind && kind <= std::ssize(counters);
  return (*account->deeds).*(isTotal ? counters[kind - 1] : &Deeds::m_killNum);
}
// Notes the tasks that are reached, until the server tells all progress anew or refuses their reward.
void noteReachedTasks() {
  // A task that is noted stays noted even if its counter later falls below the target. tasks()
  // returns its own list, so adding to `reached` inside the loop does not disturb it.
  for (const Task& task : tasks())
    if (task.progress >= task.target && !contains(account->reached, task.id))
      account->reached.push_back(task.id);
  emitChanged();
}

// What it adds to the main menu and to other features

void announceOpen();
// `turned` also calls announceOpen() when the window closes; its own check of isOpen() keeps it
// silent then.
const OpenWindow window{
    {.functionId = gate.functionId,
     .warnings = "Demon_WarningPre",
     .notice = "Ashura_Warning1",
     .noticeKey = "Ashura_Warning2",
     .event = "RefreshAshuraShow",
     .turned = [](bool /*open*/) { announceOpen(); }}};
// A voice says once a day that the ground is open, also to players who log in later.
void announceOpen() {
  constexpr std::string_view heard = "AshuraOpen";
  if (!window.isOpen() || !ServerValueManager::isNewDayFor(heard)) return;
  // The day is marked at once, so further calls, from the window or from the menu being shown, end
  // at the check above.
  ServerValueManager::markToday(heard);
  SpeechManager::playSpeech("Sounds/speech/yd_66");
}
const EventHandler comes{MainMenuManager::shown, announceOpen};

const MainMenuEntry entry{{.name = "AshuraBtn", .gate = gate, .area = MainMenuEntry::activities, .red = [] {
                             return rewardWaits();
                           }}};
const MainMenuEntry openEntry{
    {.name = "AshuraOpenBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return window.isOpen(); },
     .red = [] { return rewardWaits(); }}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.back); }};
const MapRule maps{{.ais = {MapAi::ashura}, .entered = [](int64_t /*map*/) { AshuraFightPanel.Open(); }}};
const StageNews news{
    MapAi::ashura, [] { return ScriptCallHost::phrase("BloodyPanel_Score", theFight->score); }};

// What the server tells

void GS2U_AshuraState(const msg::GS2U_AshuraState& reply) {
  account->latestState = reply;
  emitChanged();
}

void GS2U_AshuraAchieveInfo(const msg::GS2U_AshuraAchieveInfo& all) {
  // The deeds are stored first because noteReachedTasks() measures progress by them.
  account->deeds = all;
  account->reached.clear();
  noteReachedTasks();
}
// Before the full message has come there is nothing to update, so the news is dropped.
void GS2U_AshuraAchieveUpdate(const msg::GS2U_AshuraAchieveUpdate& news) {
  if (!account->deeds) return;
  // Overwrites only the AshuraDeeds part of the stored message; whatever the larger message adds
  // to it stays as it was.
  static_cast<msg::AshuraDeeds&>(*account->deeds) = news;
  noteReachedTasks();
}
// A refused task leaves `reached`, so it no longer shows as ready. A granted one may stay in
// `reached`, because tasks() looks at the finished list first.
void GS2U_AshuraAchieveFinish(const msg::GS2U_AshuraAchieveFinish& reply) {
  if (refused(reply.m_errorCode))  // the server's next progress shows whether the task is reached after all
    erase_if(account->reached, [&](int64_t task) { return task == reply.m_index; });
  else if (account->deeds) account->deeds->m_finishList.push_back(reply.m_index);
  emitChanged();
}

// If the player is alone when the fight begins, they have won: it ends soon.
void GS2U_AshuraMapTime(const msg::GS2U_AshuraMapTime& times) {
  // Compared before the new times are stored below, since this needs the phase that was known
  // until now. If the number of players has not been told yet, `alive` does not equal 1 and no
  // early end is set.
  const bool begins = theFight->phase() == Phase::ready && Phase(times.m_state) == Phase::open;
  if (begins && theFight->alive == 1)
    theFight->closesAlone = timer::time() + double(GetGlobalSetupParam("Ashura_RewardEndTime"));
  theFight->times = times;
  emitChanged();
}
void GS2U_NextBuffTime(const msg::GS2U_NextBuffTime& news) {
  // News without a positive time keeps the one known before.
  if (news.m_buffTime > 0) theFight->buffTime = news.m_buffTime;
  emitChanged();
}
void GS2U_AshuraMapScore(const msg::GS2U_AshuraMapScore& news) {
  theFight->score = news.m_myScore;
  theFight->kills = news.m_myKillNum;
  emitChanged();
  // Sent after the score is stored, because the text in `news` is built from it.
  eventHub::emit(DungeonManager::stageChanged);
}
// A second player cancels the early end, and its countdown disappears as the time is 0 again.
// Falling back to 1 does not start it anew; only the beginning of the fight does.
void GS2U_AshuraAliveCount(const msg::GS2U_AshuraAliveCount& news) {
  theFight->alive = news.m_playerCount;
  if (news.m_playerCount > 1) theFight->closesAlone = 0;
  emitChanged();
}
void GS2U_AshuraMainAliveNum(const msg::GS2U_AshuraMainAliveNum& news) {
  theFight->inMainField = news.m_num;
  emitChanged();
}
void GS2U_AshuraSampleRankList(const msg::GS2U_AshuraSampleRankList& news) {
  theFight->leaders = news.m_rank_list;
  emitChanged();
}
// The lives are stored in either case, but the countdown starts only if the player is dead. It
// ends one second before the configured time: a setting of 10 would give 9 seconds. Clearing
// askedToRise brings the choice to rise back on screen.
void GS2U_AshuraDeathNum(const msg::GS2U_AshuraDeathNum& news) {
  theFight->lives = news.m_deathNum;
  if (BattleManager::isLocalPlayerDead()) {
    theFight->rises = timer::time() + double(GetGlobalSetupParam("AshuraBornTime")) - 1;
    theFight->askedToRise = false;
  }
  emitChanged();
}
// Does nothing if no countdown is set, for instance because rise() already cleared it at its end
// and hid the button.
const EventHandler risen{SceneReports::revived, [] {
                           if (!std::exchange(theFight->rises, 0)) return;
                           BattleUIManager::ShowRebornButton(false);
                           emitChanged();
                         }};

// The request to rise may have been lost with the connection: the player asks once more.
const EventHandler connectionRestored{message::reconnected, [] {
                                        // Setting the time to now makes the fight panel's next
                                        // update() find the countdown over and call rise(), which
                                        // sends the request again.
                                        if (theFight->askedToRise && BattleManager::isLocalPlayerDead())
                                          theFight->rises = timer::time();
                                      }};

// News that arrives once the player has left the ground opens no panel.
void GS2U_AshuraKillInfo(const msg::GS2U_AshuraKillInfo& kill) {
  if (isHere()) AshuraKillsPanel.Open(kill);
}
void GS2U_AshuraMapResult(const msg::GS2U_AshuraMapResult& end) {
  if (isHere()) showBattleEnd(end);
}

// Nothing else refers to these functions, so a new handler must be listed here to be called.
const Handlers handlers{GS2U_AshuraState,         GS2U_AshuraAchieveInfo,    GS2U_AshuraAchieveUpdate,
                        GS2U_AshuraAchieveFinish, GS2U_AshuraMapTime,        GS2U_NextBuffTime,
                        GS2U_AshuraMapScore,      GS2U_AshuraAliveCount,     GS2U_AshuraMainAliveNum,
                        GS2U_AshuraDeathNum,      GS2U_AshuraSampleRankList, GS2U_AshuraKillInfo,
                        GS2U_AshuraMapResult};

}  // namespace

// What others ask

void openScreen(Callback<> back) { send(msg::U2GS_AshuraState{}, AshuraPanel.onceAnswered(std::move(back))); }
// Only asks: the empty callback replaces an earlier one that would open the screen.
void askState() {
  send(msg::U2GS_AshuraState{}, {.then = [] {}});
}
// Null until the first reply. The pointer leads into the stored state, so it is for reading at
// once rather than for keeping.
LookupResult<msg::GS2U_AshuraState> state() {
  return account->latestState ? &*account->latestState : nullptr;
}
void enter() { send(msg::U2GS_AshuraEnter{}); }

// If row 1 is missing, callers get an empty row, and thus no tasks, maps or rewards.
const AshuraBaseRow& base() { return AshuraBaseData.Get(1).orEmpty(); }
int64_t tier() { return CommonUI::rewardTier(base().OrderReward, MapAi::ashura); }
void showWinnersTitle(Node image) {
  PlayerTitleManager::showTitle(image, GetGlobalSetupParam("Ashura_Title"));
}

// Built anew on each call, and empty until the server has told the deeds. The order of the checks
// matters: a task that was claimed can still be in `reached` and would otherwise show as ready.
// With a target of 10, a task is ready once 10 has been noted, and claimed after the server's
// consent.
List<Task> tasks() {
  List<Task> all;
  if (!account->deeds) return all;
  for (const auto& [id, kind, target] : rowsOf<3>(base().AchievePara)) {
    Task task{.id = id, .kind = kind, .target = target, .progress = progressOf(kind)};
    if (contains(account->deeds->m_finishList, task.id)) task.state = TaskShown::claimed;
    else if (contains(account->reached, task.id)) task.state = TaskShown::ready;
    all.push_back(task);
  }
  return all;
}
// Without a kind, each task is compared with its own kind, so one that is ready suffices whatever
// its kind.
bool rewardWaits(std::optional<int64_t> kind) {
  return std::ranges::any_of(tasks(), [&](const Task& task) {
    return task.state == TaskShown::ready && task.kind == kind.value_or(task.kind);
  });
}
// The task stays ready until GS2U_AshuraAchieveFinish answers.
void claim(int64_t taskId) { send(msg::U2GS_AshuraAchieveFinish{.m_index = taskId}); }
// Ids count from 1, so task 3 has its reward at index 2. An id out of range or an empty entry
// gives no gains, and this check must precede reward[0].
Gains rewardOf(int64_t taskId) {
  const auto& rewards = base().AwardAchieveNew;
  if (taskId < 1 || taskId > rewards.size() || rewards[taskId - 1].empty()) return {};
  const auto& reward = rewards[taskId - 1];
  return CommonUI::rewards({reward}, reward[0]);
}

const Fight& fight() { return *theFight; }
// Serves both the button and the end of the countdown. Before the end it keeps `rises`, so that
// the countdown goes on and the request can be repeated; at the end it clears it and hides the
// button. Either way askedToRise hides the choice on the panel at once, without waiting for the
// server.
void rise() {
  constexpr int64_t inTheGround = 5;
  send(msg::U2GS_PlayerReborn{.m_reviveID = inTheGround});
  theFight->askedToRise = true;
  if (theFight->rises <= timer::time()) {
    theFight->rises = 0;
    BattleUIManager::ShowRebornButton(false);
  }
  emitChanged();
}

}  // namespace AshuraManager

MODULE("manager/AshuraManager", AshuraManager, knownAs("openPanel", openScreen))

}  // namespace layer
