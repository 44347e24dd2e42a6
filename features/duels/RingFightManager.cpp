/*
 * Keeps what the client knows of the ring, a contest of teams: today's record, the tasks and the
 * news of divisions. Requests go out through the functions at the end; the handlers take in the
 * answers, change the stored state and emit changed, on which screens redraw. Some answers don't
 * repeat what was asked, so their handlers look up the request with asked(). The rest ties the
 * ring to its opening times, the main menu, the rankings and the room in which a team gathers.
 */
#include "features/duels/RingFightManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/rankings/RankingManager.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WeeklyActivities.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/gains/GotItems.h"
#include "shared/guides/FeatureWays.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace RingFightManager {
namespace {

constexpr Gate gate{.functionId = 105, .switchId = 36};

struct State {
  List<DuelManager::DivisionChange> newDivisions;  // of which the player hasn't read yet
  List<msg::RingAttainmentInfo> tasks;
  bool rewardWaits = false;  // the server said so, and the player hasn't looked at the tasks since
};
AccountState<State> state;
// Empty until the server has answered, and season() then gives null. Handlers that change it have
// to test it first.
DayState<std::optional<msg::GS2U_GetCroFightRingRet>> record;  // today's: it tells how many fights are left

void emitChanged() { eventHub::emit(changed); }

// When it is open

LookupResult<FunctionForeRow> schedule() { return FunctionForeData.Get(key(gate.functionId, 1)); }

// The weekdays on which the ring is open this week. It opens for the first time some days after servers were
// joined: before that week there are none, and in that week only those from that day on.
List<int64_t> calendar() {
  if (!WorldServerManager::isOpenWorldServer()) return {};
  const auto& row = schedule().orEmpty();
  // A copy, so that days can be taken out below without touching the table.
  List<int64_t> days = row.WeekUnite.empty() ? row.Week : row.WeekUnite;
  const int64_t today = timer::daysSinceMerger(), first = CommonUI::ringFightFirstDay();
  // Say the first day is day 10 since the merger and falls on weekday 3. Then weekBefore is 7: up
  // to day 7 there are no days, from day 8 to 14 weekdays 1 and 2 are dropped, and from day 15 on
  // the whole list holds.
  const int64_t weekday = CommonUI::weekdayIn(first - today), weekBefore = first - weekday;
  constexpr int64_t week = 7;
  if (today <= weekBefore) return {};
  if (today <= weekBefore + week) erase_if(days, [=](int64_t day) { return day < weekday; });
  return days;
}
const TimedActivity days{{.functionId = gate.functionId, .calendar = calendar}};
const OpenWindow window{{.functionId = gate.functionId, .switchId = gate.switchId}};

const MainMenuEntry entry{
    {.name = "CrossServerBtn", .gate = gate, .area = MainMenuEntry::activities, .red = tasksAreRed}};
const MainMenuEntry running{
    {.name = "CrossServerOpenBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return window.isOpen(); },
     .red = tasksAreRed}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

// The player's own line in one of the ring's two rankings. Their rank
// and points are only known in the one that counts now.
Ranker standing(bool ofAllServers) {
  const auto& me = PlayerInfo::me();
  // season() is tested first, and the lines below read it only if this is true.
  const bool counts = season() && WorldServerManager::isOpenWorldServer() == ofAllServers;
  return {
      .rank = counts ? season()->m_rank : 0,
      .playerId = me.id,
      .name = me.name,
      .values = {counts ? str(season()->m_score) : ""}};
}
void askStanding() {
  // m_isInvite marks a question that merely refreshes the record. The handler of the answer tells
  // by it that no room is to be expected, unlike after openScreen().
  if (gate.isOpen()) send(msg::U2GS_GetCroFightRingInfo{.m_isInvite = 1}, quietly);
}
const RankingManager::OwnList ofServer{
    {.page = RankingManager::contests, .list = RankingManager::ofRing, .ask = askStanding, .mine = [] {
       return standing(false);
     }}};
const RankingManager::OwnList ofAll{
    {.page = RankingManager::contests, .list = RankingManager::ofRingAcross, .ask = askStanding, .mine = [] {
       return standing(true);
     }}};

// After a fight the player comes back to the ring.
const MapRule maps{{.ais = {MapAi::crossServerRing}, .entered = [](int64_t /*map*/) {
                      FeatureWays::planForCity([] { openScreen(); });
                    }}};

const ItemWayManager::KeepsHere staysHere{isScreenOpen, [] { return phrase("KF_Text26"); }};

// What the server tells

void GS2U_GetCroFightRingRet(const msg::GS2U_GetCroFightRingRet& reply) {
  *record = reply;
  // The answer is the same for both kinds of question, so the request has to tell them apart. If
  // there was none, the record is still renewed.
  const auto question = asked<msg::U2GS_GetCroFightRingInfo>();
  if (question && !question->m_isInvite) room.expectRoom();
  emitChanged();
}
void GS2U_CroFightRingInviteInfo(const msg::GS2U_CroFightRingInviteInfo& news) {
  room.invitation().setNews(news);
}

// Tells the player of each new division, one after the other, once they are in the city.
void showNewDivisions() {
  // Returning here keeps the list; the handler of MainMenuManager::shown below tries again when
  // the main screen appears.
  if (!DungeonManager::isMainCity() || !MainMenuManager::MainScreenPanel.isOpen()) return;
  const auto& panel = DuelManager::DuelDivisionChangePanel;
  // The list is emptied before anything opens, so a second call can't announce the same change
  // again. Each popup holds its own copy, as it may open after this loop has ended.
  for (auto& change : std::exchange(state->newDivisions, {}))
    PopupManager::openInTurn([change] {
      panel.Open(change);
      PopupManager::makeOthersWaitFor(panel.name);
    });
}
const EventHandler arrival{MainMenuManager::shown, showNewDivisions};
void GS2U_CroFightRingOfficeChange(const msg::GS2U_CroFightRingOfficeChange& news) {
  // An old office of 0 becomes a Division without a name, by which the panel recognises the
  // player's first one.
  state->newDivisions.push_back({division(news.m_oldOffice), division(news.m_office)});
  showNewDivisions();
}

// RingFightPanel handles this answer. If it has closed, nothing is to be
// done, but the message needs a handler.
void GS2U_ChangeCroFightRingMatchStateRet(const msg::GS2U_ChangeCroFightRingMatchStateRet&) {}

void GS2U_CrofightRingRetrieveRet(const msg::GS2U_CrofightRingRetrieveRet& reply) {
  // The answer doesn't say how many fights were retrieved; the request does.
  const auto request = asked<msg::U2GS_CrofightRingRetrieve>();
  if (refused(reply.m_result) || !request) return;
  // Moves fights from the missed to the available ones: with 3 missed and 2 retrieved, 1 stays
  // missed and m_fightCount grows by 2.
  if (*record) {
    (*record)->m_retrieveCount -= request->m_retrieveCount;
    (*record)->m_retrieveHistory = reply.m_retrieveHistory;
    (*record)->m_fightCount += request->m_retrieveCount;
  }
  RingFightBuyPanel.Close();
  say("CouplePVP_Desc23");
  emitChanged();
}

// The type that marks a purchase as one for the ring, both in the request and when its answer is
// checked.
constexpr int64_t purchaseOfRing = 1;
void GS2U_SpecMapBuyNumberOfChallengesRet(const msg::GS2U_SpecMapBuyNumberOfChallengesRet& reply) {
  const auto purchase = asked<msg::U2GS_SpecMapBuyNumberOfChallenges>();
  // Nothing is said to the player here. The buy panel does that in the callback it gave to
  // buyFights().
  if (reply.m_result || !purchase || purchase->m_type != purchaseOfRing || !*record) return;
  (*record)->m_fightCount += purchase->m_buyNumber;
  (*record)->m_buyHistory += purchase->m_buyNumber;
  emitChanged();
}

void GS2U_CroFightRingAttainmentRed(const msg::GS2U_CroFightRingAttainmentRed&) {
  // Stands in for the list of tasks, which may be old or not loaded. Once the list arrives,
  // tasksAreRed() can judge by the tasks themselves.
  state->rewardWaits = true;
  emitChanged();
}
void GS2U_CroFightRingAttainmentRet(const msg::GS2U_CroFightRingAttainmentRet& all) {
  state->tasks = all.m_infoList;
  state->rewardWaits = false;
  emitChanged();
}
void GS2U_GainCroFightRingAttainmentRet(const msg::GS2U_GainCroFightRingAttainmentRet& reply) {
  if (refused(reply.m_result)) return;
  // Marks the task in the stored list, so its red dot can go without asking for the list again.
  for (auto& task : state->tasks)
    if (task.m_attainmentDataID == reply.m_attainmentDataID) task.m_isAward = 1;
  CommonNotice::showGained(rewardsOf(reply.m_attainmentDataID));
  emitChanged();
}

const Handlers handlers{
    GS2U_GetCroFightRingRet,
    GS2U_CroFightRingInviteInfo,
    GS2U_CroFightRingOfficeChange,
    GS2U_ChangeCroFightRingMatchStateRet,
    GS2U_CrofightRingRetrieveRet,
    GS2U_CroFightRingAttainmentRed,
    GS2U_CroFightRingAttainmentRet,
    GS2U_GainCroFightRingAttainmentRet,
    GS2U_SpecMapBuyNumberOfChallengesRet};

}  // namespace

const FightRoom room{
    {.mapAi = MapAi::crossServerRing,
     .place = 1,
     .changed = changed,
     .invitationText = "邀请你一起参加巅峰3V3",
     .opens =
         [] {
           // Taken even if the panel is already open, so that an old way back isn't left for the
           // next opening.
           const auto back = room.takeWayBack();
           if (!RingFightPanel.isOpen()) RingFightPanel.Open(back);
         },
     .closes = [] { RingFightPanel.Close(); },
     .isOutOfFights = [] { return season() && season()->m_fightCount < 1; },
     .inCity = true,
     .unfinished = "KF_Text28"}};

void openScreen(Callback<> back) {
  room.setWayBack(std::move(back));
  auto leadBack = [] {
    const auto back = room.takeWayBack();
    if (!RingFightPanel.isOpen()) back();  // a screen that shows leads back by itself
  };
  // Doesn't open the panel itself. The answer makes the room expect its team, and if the request
  // fails, leadBack returns the player to where they came from.
  send(msg::U2GS_GetCroFightRingInfo{}, {.otherwise = leadBack});
}
bool isScreenOpen() { return RingFightPanel.isOpen(); }
// Points into the record, so it shows later changes by the handlers. Don't keep it beyond the
// current use.
LookupResult<msg::GS2U_GetCroFightRingRet> season() { return *record ? &**record : nullptr; }

// Positive: seconds until the ring opens. Negative: it is open, and this is the time left. 0: no
// opening is known. With hours from 72000 to 75600, a time of 70000 gives 2000 and one of 73000
// gives -2600.
int64_t secondsToOpening() {
  const auto row = schedule();
  if (!row) return 0;
  const int64_t now = timer::timeOfDay(), today = timer::dayOfWeek();
  const auto& days = WorldServerManager::isOpenWorldServer() ? row->WeekUnite : row->Week;
  auto runs = [&](int64_t weekday) {
    return DailyTaskManager::givesWayToNone(gate.functionId, weekday, row->TimeStart, row->TimeEnd);
  };
  if (contains(days, today) && runs(today)) {
    if (now < row->TimeStart) return row->TimeStart - now;
    if (now < row->TimeEnd) return now - row->TimeEnd;
  }
  if (days.empty()) return 0;
  constexpr int64_t week = 7, day = 24 * 60 * 60;
  // Takes the first later weekday, which is the nearest one only if the table lists them in rising
  // order.
  auto next = lookUpIf(days, [&](int64_t weekday) { return weekday > today && runs(weekday); });
  // On weekday 3 at 76000, with the next opening on weekday 5 at 72000, this is 2 * 86400 - 4000 =
  // 168800. If no day is left this week it wraps around: from weekday 6 to weekday 3 are 3 + 7 - 6
  // = 4 days.
  return (next ? *next - today : days[0] + week - today) * day + row->TimeStart - now;
}

DuelManager::Division division(int64_t id) {
  const auto row = FightBaseNewData.Get(id);
  // Id 0 stands for no division, even if the table should have a row for it.
  return row && id ? DuelManager::Division{row->Name, row->Photo, row->Photo1} : DuelManager::Division();
}

void buyFights(int64_t count, Callback<> bought) {
  // Without a positive count nothing is sent, and bought isn't called either.
  if (count > 0)
    send(msg::U2GS_SpecMapBuyNumberOfChallenges{purchaseOfRing, count}, quietly, {.then = std::move(bought)});
}
void retrieveFights(int64_t count) {
  if (count > 0) send(msg::U2GS_CrofightRingRetrieve{count});
}

const List<msg::RingAttainmentInfo>& tasks() { return state->tasks; }
bool isDone(const msg::RingAttainmentInfo& task) {
  const auto row = FightTaskData.Get(task.m_attainmentDataID);
  if (!row) return false;
  // Expects a first row in CondPara: its first entry is the kind of the condition, the others are
  // what that kind compares.
  const auto& condition = row->CondPara[0];
  switch (condition[0]) {
    // Pairs compare their first values, and the second ones only on a tie. If 4 and 2 are needed,
    // 4 and 1 isn't enough, but 5 and 0 is.
    case ofOffice: return std::pair(task.m_value, task.m_value2) >= std::pair(condition[1], condition[2]);
    case ofFights: return task.m_value >= condition[2];
    default: return task.m_value >= condition[1];
  }
}
List<ItemCellData> rewardsOf(int64_t taskId) {
  const auto& row = FightTaskData.Get(taskId).orEmpty();
  // The tier decides which of the row's rewards apply. An unknown task has an empty row and so no
  // Award to choose from.
  return CommonUI::rewards(row.Award, DuelManager::rewardTier(row.OrderReward));
}
void claim(int64_t taskId) { send(msg::U2GS_GainCroFightRingAttainment{taskId}); }
bool tasksAreRed() {
  // Either the server's hint is enough, or a task in the list that is done and not yet claimed.
  return state->rewardWaits || anyOf(state->tasks, [](const msg::RingAttainmentInfo& task) {
           return !task.m_isAward && isDone(task);
         });
}

}  // namespace RingFightManager

namespace CrossServerManager = RingFightManager;  // its name outside the layer
// Callers outside the layer reach openScreen() as openPanel.
MODULE("manager/CrossServerManager", CrossServerManager, knownAs("openPanel", openScreen))

}  // namespace layer
