/*
 * Keeps what the server tells about the battlefield and answers the panels from it. The handlers
 * store the state, the maps, task progress and claims per account and emit changed, on which the
 * main panel draws itself again; news of the running battle goes on to the view registered in
 * battle. Tasks are put together on demand from a config row and the stored progress, and the red
 * points are worked out from them. The constants in between hook the battlefield into the main
 * menu, the jump targets and the entering of maps.
 */
#include "features/arenas/battlefield/BattlefieldManager.h"

#include <map>

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "features/guild/GuildManager.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/TimedActivity.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/StageNews.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValue.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace BattlefieldManager {
namespace {

constexpr ServerValue leftGuildToday{valueOfToday, 51};

constexpr int64_t tasksRow = 1;

struct State {
  // Empty until the first state message, which GS2U_BattlefieldState counts as closed.
  std::optional<msg::GS2U_BattlefieldState> latestState;
  msg::GS2U_BattlefieldPanelInfo maps;
  // A task without an entry has not been reported yet, which stateOf() tells apart from a progress
  // of 0.
  std::map<int64_t, int64_t> ofPlayer, ofGuild;  // progress, by task
  List<int64_t> claimed;                         // tasks of the player and of the guild
  bool lookedAtChests = false;
};
AccountState<State> account;

MapState<int64_t> ownScore;
MapState<LessonBattle> taughtHere;

void emitChanged() { eventHub::emit(changed); }

std::map<int64_t, int64_t>& progress(Whose whose) {
  return whose == Whose::guild ? account->ofGuild : account->ofPlayer;
}
// A claim counts only for a task whose progress has been told. Otherwise the progress decides:
// with a target of 5, 4 is doing and 5 is ready.
TaskShown::State stateOf(const Task& task, bool isTold) {
  if (isTold && contains(account->claimed, task.id)) return TaskShown::claimed;
  return task.progress >= task.target ? TaskShown::ready : TaskShown::doing;
}
bool guildCounts() { return PlayerInfo::isInGuild() && !GuildManager::mustWait() && leftGuildToday() != 1; }

// What it adds to the main menu and to other features

List<int64_t> weekdays(int64_t mergedDay) {
  return DragonCityManager::weekdaysBeside(gate.functionId, mergedDay);
}
// The weekdays depend on the days since the merger, so calendar works them out at each call and
// holds no fixed list.
const TimedActivity days{{.functionId = gate.functionId, .weekdays = weekdays, .calendar = [] {
                            return weekdays(timer::daysSinceMerger());
                          }}};
const OpenWindow window{
    {.functionId = gate.functionId,
     .warnings = "Battlefield_Announce_time",
     .notice = "Battlefield_Start_Text1",
     .noticeKey = "YHYUGAO_Desc",
     .event = "RefreshBattleFieldShow"}};

bool isRed() { return rewardWaits(); }
const MainMenuEntry entry{
    {.name = "BattleFieldBtn", .gate = gate, .area = MainMenuEntry::activities, .red = isRed}};
// Unlike entry above, this one has a condition of its own and shows only while the window is open.
const MainMenuEntry openEntry{
    {.name = "BattleFieldOpenBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return window.isOpen(); },
     .red = isRed}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

constexpr int64_t lessonMapKind = 8;  // the kind of the story's maps that teach the battlefield
const MapRule maps{
    {.ais = {MapAi::battlefield}, .entered = [](int64_t /*map*/) { BattlefieldFightPanel.Open(); }}};
// The AI alone would match other story maps too, so the kind narrows the rule.
const MapRule taughtMaps{{.ais = {MapAi::storyMap}, .kind = lessonMapKind, .entered = [](int64_t /*map*/) {
                            BattlefieldLessonPanel.Open();
                          }}};
const StageNews news{
    MapAi::battlefield, [] { return ScriptCallHost::phrase("BattleFieldPanel_Score", score()); }};

// Both feed guildCounts() and with it the red points, yet neither changes through a battlefield
// message, so they are passed on as changed.
const HearsServerValue leftToday{leftGuildToday, emitChanged};
const EventHandler leftGuild{PlayerInfo::quitTimeChanged, emitChanged};

// What the server tells

void showMaps() {
  // Unasked news can come at any moment, so the panel opens only in the main city and not a second
  // time.
  if (DungeonManager::isMainCity() && !BattlefieldMainPanel.isThere()) BattlefieldMainPanel.Open({});
}
void GS2U_BattlefieldPanelInfo(const msg::GS2U_BattlefieldPanelInfo& all) {
  account->maps = all;
  auto& maps = account->maps.m_mapInfoList;
  // Maps without a config row are dropped, so the panel lists none that it has no rules for.
  erase_if(maps, [](const auto& map) { return !RealmsBattlefieldData.Get(map.m_mapDataID); });
  // This order decides the panel's rows and their pictures, and which map recommendedMap() meets
  // first.
  std::ranges::sort(maps, {}, [](const auto& map) { return map.m_mapDataID; });
  // When the maps were asked for, openScreen() or hasMoved opens the panel through its own
  // request, so only unasked news does it here.
  if (message::comesUnasked<msg::U2GS_BattlefieldPanelInfo>()) showMaps();
  emitChanged();
}

// The server refuses a map if the player belongs to another battlefield by now: they have to choose again.
const EventHandler hasMoved{DungeonManager::enterRefused, [](const Value& value) {
                              constexpr int64_t hasChanged = 144226;
                              const auto reply = value.as<msg::GS2U_RequestEnterMapResult>();
                              const int64_t ai = MapsettingData.Get(reply.m_mapDataID).orEmpty().MapAi;
                              if (reply.m_result == hasChanged && ai == MapAi::battlefield)
                                send(msg::U2GS_BattlefieldPanelInfo{}, quietly, {.then = showMaps});
                            }};

void GS2U_BattlefieldState(const msg::GS2U_BattlefieldState& news) {
  // Has to be read before latestState is replaced. The first message of an open battlefield also
  // clears lookedAtChests, while a change between two open states leaves it alone.
  const bool wasClosed = state().value_or(closed) == closed;
  if (wasClosed && news.m_state != closed) account->lookedAtChests = false;
  account->latestState = news;
  emitChanged();
}

void takeProgress(Whose whose, const List<msg::BattlefieldProgress>& all) {
  // The message stands for the whole list: a task that it leaves out counts as not told again.
  progress(whose).clear();
  for (const auto& task : all) progress(whose)[task.m_taskID] = task.m_progress;
  emitChanged();
}
void GS2U_BattlefieldPlayerTaskInfo(const msg::GS2U_BattlefieldPlayerTaskInfo& all) {
  // Replaces the claims of both kinds of tasks, since they share one list; the guild's handler
  // below leaves claimed alone.
  account->claimed = all.m_finishList;
  takeProgress(Whose::player, all.m_progressList);
}
void GS2U_BattlefieldGuildTaskInfo(const msg::GS2U_BattlefieldGuildTaskInfo& all) {
  takeProgress(Whose::guild, all.m_progressList);
}
void GS2U_BattlefieldTaskUpdate(const msg::GS2U_BattlefieldTaskUpdate& news) {
  const Whose whose = news.m_isGuildTask ? Whose::guild : Whose::player;
  // Only a task still being done takes the update, so a ready or claimed one cannot fall back.
  // tasks() returns copies, so writing to the progress does not disturb the loop.
  for (const Task& task : tasks(whose))
    if (task.id == news.m_taskProgress.m_taskID && task.state == TaskShown::doing)
      progress(whose)[task.id] = news.m_taskProgress.m_progress;
  emitChanged();
}
void GS2U_BattlefieldTaskFinish(const msg::GS2U_BattlefieldTaskFinish& reply) {
  if (refused(reply.m_errorCode)) return;
  // Marked here and not in claim(), which only sends the request, so a refused claim leaves the
  // reward ready.
  account->claimed.push_back(reply.m_taskID);
  emitChanged();
}

void GS2U_BattlefieldMapObject(const msg::GS2U_BattlefieldMapObject& there) {
  // Goes out before the map news. The empty ranking also overwrites the own score, because
  // refreshRanking() stores the two together.
  if (isClosed()) battle.tell(&BattleView::showRanks, {});  // the next battle begins without ranks
  battle.tell(&BattleView::mapChanged, there);
}
void GS2U_BFScoreRankSample(const msg::GS2U_BFScoreRankSample& ranking) {
  // Stored before the event, because the text of the stage news reads score(). The view stores it
  // again, but this also works while no panel is registered.
  setScore(ranking.m_my_score);
  eventHub::emit(DungeonManager::stageChanged);
  battle.tell(&BattleView::showRanks, ranking);
}
void GS2U_BattlefieldMapResult(const msg::GS2U_BattlefieldMapResult& result) {
  if (DungeonEnd::concerns(MapAi::battlefield)) BattlefieldResultPanel.Open(result);
}

const Handlers handlers{
    GS2U_BattlefieldPanelInfo,  GS2U_BattlefieldState,         GS2U_BattlefieldTaskFinish,
    GS2U_BattlefieldTaskUpdate, GS2U_BattlefieldGuildTaskInfo, GS2U_BattlefieldPlayerTaskInfo,
    GS2U_BattlefieldMapObject,  GS2U_BattlefieldMapResult,     GS2U_BFScoreRankSample};

}  // namespace

// What others ask

std::optional<int64_t> state() {
  if (!account->latestState) return {};
  return account->latestState->m_state;
}
const msg::GS2U_BattlefieldPanelInfo& maps() { return account->maps; }
int64_t openTime() { return account->latestState ? account->latestState->m_openTime : 0; }
// With an opening at 1000, the time 700 gives 300. The result is negative while the state is
// closed but the opening time has passed or is unknown and so 0; callers therefore compare with 0
// and do not test for equality.
double secondsToGo() { return isClosed() ? double(openTime()) - timer::time() : 0; }

const RealmsBattlefieldRow& rewards() { return RealmsBattlefieldData.Get(tasksRow).orEmpty(); }

List<Task> tasks(Whose whose) {
  // One config row holds the tasks, whichever map the player chooses.
  const auto row = RealmsBattlefieldData.Get(tasksRow);
  List<Task> all;
  if (!row) return all;
  // push_back comes last, so a row that throws earlier adds no half-filled task. isTold is kept
  // apart because a told progress of 0 still lets a claim count.
  for (const auto& columns : whose == Whose::guild ? row->TaskGuild : row->TaskPerson)
    guarded([&] {
      Task task{.id = columns[0], .kind = columns[1], .target = columns[2]};
      const auto reached = lookUp(progress(whose), task.id);
      const bool isTold = reached;
      if (isTold) task.progress = *reached;
      task.state = stateOf(task, isTold);
      all.push_back(task);
    });
  return all;
}
bool rewardWaits(Whose whose) {
  // A guild task can be ready in the list and still raise no red point, as long as the guild does
  // not count for this player.
  if (whose == Whose::guild && !guildCounts()) return false;
  return std::ranges::any_of(tasks(whose), [](const Task& task) { return task.state == TaskShown::ready; });
}
void claim(int64_t taskId, Whose whose) {
  send(msg::U2GS_BattlefieldTaskFinish{.m_taskID = taskId, .m_isGuildTask = whose == Whose::guild});
}

int64_t score() { return *ownScore; }
void setScore(int64_t score) { *ownScore = score; }
bool lookedAtChests() { return account->lookedAtChests; }
void lookAtChests() { account->lookedAtChests = true; }
LessonBattle& lessonBattle() { return *taughtHere; }

// Screens

void openScreen(Callback<> back, int64_t mapId) {
  // Both refusals still use back, so the caller is not left without its way back.
  if (!DungeonManager::isMainCity()) {
    say("请在主城进行此操作!");
    return back();
  }
  // back is posted here, whereas the refusal above calls it on the spot.
  if (!CommonNotice::isOpenOrSays(gate.functionId)) return ScriptCallHost::PostCallScriptFunction(back, 2);
  // The panel waits for the answer because its Show() chooses from the maps at once. mapId becomes
  // wanted_ there and overrules the recommended and the bound map; 0 leaves the choice to the
  // panel.
  send(msg::U2GS_BattlefieldPanelInfo{}, BattlefieldMainPanel.onceAnswered({std::move(back), mapId}));
}

void goTo(int64_t mapId) { send(msg::U2GS_BattlefieldEnter{.m_mapDataID = mapId}, quietly); }

// While the queue panel is open, another call is ignored and its map stays.
void queueForMap(int64_t mapId) {
  if (!MapQueuePanel.isOpen()) MapQueuePanel.Open(mapId);
}

// The result of the battle that teaches the battlefield: invented numbers, the same for every player.
void openLessonResult() {
  const auto& me = PlayerInfo::me();
  msg::GS2U_BattlefieldMapResult result{
      .m_killNum = 9,
      .m_collectionNum = 3,
      .m_bossNum = 1,
      .m_guildRewardNum = 7,
      .m_guildKillNum = 9,
      .m_guildCollectionNum = 10,
      .m_guildBossNum = 1,
      .m_bossResultList = {
          {.m_monsterDataID = 1305007,
           .m_playerID = 1,
           .m_playerName = me.name,
           .m_guildName = me.guildName,
           .m_coinList = {{CurrencyType::coins, 40000}},
           .m_itemList = {{1340020, 1}, {1290000, 5}}}}};
  auto& won = result.m_score_result;
  won.m_coin_list = {{CurrencyType::coins, 30000}};
  won.m_item_list = {{1290000, 3}, {1290015, 1}, {1290017, 1}};
  // Copied from what showRanks() kept, so that has to run first or the ranking stays empty.
  won.m_ranks = lessonBattle().ranks;
  // Everyone in the ranking gets the player's own guild name and no server name. Only the copy is
  // changed, not lessonBattle().
  for (auto& ranked : won.m_ranks) {
    ranked.m_guild_name = me.guildName;
    ranked.m_serverName = {};
  }
  BattlefieldResultPanel.Open(result);
}

}  // namespace BattlefieldManager

namespace BattleFieldManager = BattlefieldManager;  // its name outside the layer
// Callers outside the layer know these functions by the quoted names alone, so init must go on
// meaning openScreen whatever the function is called here.
MODULE(
    "manager/BattleFieldManager", BattleFieldManager, knownAs("init", openScreen),
    knownAs("lineUpEnter", queueForMap), knownAs("BattlefieldGuideResult", openLessonResult))

}  // namespace layer
