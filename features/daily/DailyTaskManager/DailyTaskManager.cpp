/*
 * Works out what each daily activity offers the player now, and in what order the list shows it.
 * Server messages fill the account state with progress, claimed rewards and attempt counts;
 * activityOf joins these with a config row and derives state and red dot afresh on each call.
 * sortActivities freezes the order into places, and shownActivities reads it until the next sort.
 * Claims and purchases are only sent from here: the state changes when the server's messages
 * arrive, which then have the screens redrawn.
 */
#include "features/daily/DailyTaskManager/DailyTaskManager.h"

#include <map>
#include <set>

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/daily/DailyScreenManager.h"
#include "features/settings/SettingsManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/buying/RunCounts.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/VipManager.h"
#include "shared/screens/gates.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace DailyTaskManager {
namespace {

constexpr int64_t openAnywaySwitch = 105;  // on: the activities are listed even if the function is locked
// This activity has a red dot each day until the player has seen it.
constexpr int64_t activityLookedAtDaily = 37;
constexpr std::string_view lookedAtMark = "DailyTaskPanelRight37";

// Progress, claims and counts are copies of what the server told; places and type are the client's
// own.
struct State {
  // By activity:
  std::map<int64_t, int64_t> progress;
  std::set<int64_t> taken;  // whose reward is claimed
  std::map<int64_t, msg::TaskCounts> counts;
  std::map<int64_t, int64_t> places;  // the place in the list, since it was last sorted
  int64_t type = 1;                   // the type that shows
  // Waits for the reply to claimAllTasks, which is the one without a task id.
  Callback<const msg::GS2U_DailyTaskCompleteRet&> answer;
};
AccountState<State> state;

bool isOpen() {
  return !GuideManager::isLocked(functionId) || ServerSwitchManager::activityIsOpen(openAnywaySwitch);
}

// Some activities only begin once the world server has reached a stage.
bool worldServerReached(int64_t stage) {
  return WorldServerManager::gate.isOpen() && WorldServerManager::state() >= stage;
}

bool isVisible(const DailyActivityNewRow& row) {
  // Pairs of activity and stage: 31 shows from stage 5 on, 46 from stage 6 on.
  constexpr std::pair<int64_t, int64_t> ofWorldServer[] = {{31, 5}, {46, 6}};
  constexpr int64_t treasureOfDwarves = 20;
  if (!isSwitchedOn(row.SwitchId)) return false;
  const int64_t level = PlayerInfo::me().level;
  // ViewLevel is included and OverLevel is not: 50 and 80 show the activity from level 50 to 79.
  // An OverLevel of 0 sets no upper end.
  if (level < row.ViewLevel || (row.OverLevel && level >= row.OverLevel)) return false;
  for (auto [id, stage] : ofWorldServer)
    if (row.ID == id && !worldServerReached(stage)) return false;
  if (row.ID == treasureOfDwarves && HoardManager::whichIsOpen() == HoardManager::elf) return false;
  return CommonUI::showsInWeek(row.Openaction);
}

// Hours only bind a row that has both a TimeType and a function; any other row is in time all day.
bool isInTime(const DailyActivityNewRow& row) {
  return !row.TimeType || !row.Openaction || isInOpenHours(row.Openaction);
}

// Asks for the highest VIP level rather than the player's own, so Purchase still shows when only a
// higher VIP level could buy more. Rows without a purchase function give 0.
int64_t mostBought(const DailyActivityNewRow& row) {
  const int64_t function = runLimits(row.DungeonBaseId).MaxBuyTimeID;
  return function ? VipManager::valueOf(function, VipManager::highestLevel()) : 0;
}

// The checks run from the strongest obstacle to the weakest, and the first match wins. The row
// must exist, and progress, taken and bought must already be filled in.
ActivityState stateOf(const Activity& activity) {
  constexpr int64_t playableOn[] = {9, 32, 36, 47};
  const auto& row = *activity.row;
  if (!isVisible(row)) return NotListed;
  if (row.Openaction && GuideManager::isLocked(row.Openaction)) return NotOpenYet;

  // With an ActiveMAX of 0 an activity is never done, so within its hours it stays at Goto.
  const bool isDone = row.ActiveMAX && activity.progress >= row.ActiveMAX;
  if (!isInTime(row)) {
    // A reward earned earlier can still be claimed after hours.
    if (!activity.taken) return isDone ? RewardWaits : NotTimeYet;
    return FunctionForeData.Get(key(row.Openaction, 1)).orEmpty().FirstTime ? NotTimeYet : DoneForToday;
  }
  if (!isDone) return Goto;
  // A player below the VIP level can't have this reward waiting, so the attempts that are left
  // decide the state instead.
  if (!activity.taken && PlayerInfo::me().vip >= row.VIPActiveVal) return RewardWaits;
  auto counts = lookUp(state->counts, row.ID);
  // Without counts from the server there is nothing left to compare: the four activities above may
  // go on, the others are over for today.
  if (!counts) return contains(playableOn, row.ID) ? Continue : DoneForToday;
  // Attempts that are left lead back to Goto, even though the daily goal is reached and the reward
  // dealt with.
  if (counts->m_left_count > 0) return Goto;
  return activity.bought < mostBought(row) ? Purchase : DoneForToday;
}

// One mark for a whole type, shared by all its activities without a limit.
std::string unlimitedMark(int64_t type) { return str("DailyTaskPanelLeft", type); }

// Relies on activity.state, so stateOf must have run before.
bool isRed(const Activity& activity) {
  const auto& row = *activity.row;
  if (activity.state == RewardWaits) return true;
  if (!row.RedPoint) return false;
  if (row.ID == activityLookedAtDaily && (activity.state == Goto || activity.state == Continue))
    return ServerValueManager::isNewDayFor(lookedAtMark);
  // Bought attempts raise the bar: with ActiveMAX 2 and one bought, the dot stays until progress
  // is 3. With ActiveMAX 0 and nothing bought it never lights here; isTypeRed covers that case
  // once a day.
  return activity.state == Goto && activity.progress < math::sum(row.ActiveMAX, activity.bought);
}

// The order of the steps matters: stateOf reads taken, progress and bought, and isRed reads the
// state. An activity the server hasn't mentioned counts as 0 and unclaimed.
Activity activityOf(const DailyActivityNewRow& row) {
  Activity activity{.row = &row, .taken = state->taken.contains(row.ID)};
  if (auto progress = lookUp(state->progress, row.ID)) activity.progress = *progress;
  if (auto counts = lookUp(state->counts, row.ID)) activity.bought = counts->m_bought_count;
  activity.state = stateOf(activity);
  activity.red = isRed(activity);
  return activity;
}

// The higher number comes first in the list. Recommend is added on top and can lift an activity
// over better states: Goto with Recommend 3 makes 14 and passes a red one without Recommend at 13.
int64_t priority(const Activity& activity) {
  auto base = [&] {
    if (activity.state == RewardWaits) return 15;
    if (activity.red) return 13;
    switch (activity.state) {
      case Goto: return 11;
      case Purchase: return 9;
      case Continue: return 7;
      case NotTimeYet: return 5;
      case NotOpenYet: return 1;
      default: return 3;
    }
  };
  return base() + activity.row->Recommend;
}

// ---- what the server tells ----

void redraw() { eventHub::emit(activitiesChanged); }

// Merges into what is known: progress is overwritten by id, claims are only added. Whoever has a
// full list must clear both first.
void storeProgress(const List<msg::DailyProgress>& progress, const List<int64_t>& taken) {
  for (const auto& activity : progress) state->progress[activity.m_task_id] = activity.m_progress;
  state->taken.insert(taken.begin(), taken.end());
  redraw();
}
void GS2U_DailyTaskSync(const msg::GS2U_DailyTaskSync& all) {
  // An activity absent from the full list must fall back to no progress and no claim, which a mere
  // merge would not do.
  state->progress.clear();
  state->taken.clear();
  storeProgress(all.m_daily_progress_list, all.m_daily_complete_list);
}
void GS2U_DailyTaskUpdate(const msg::GS2U_DailyTaskUpdate& news) {
  storeProgress(news.m_progress_list, news.m_complete_list);
}
void GS2U_ActionInfoAllSync(const msg::GS2U_ActionInfoAllSync& all) {
  state->counts.clear();
  for (const auto& counts : all.m_info_list) state->counts[counts.m_task_id] = counts;
  redraw();
}
void GS2U_ActionInfoSync(const msg::GS2U_ActionInfoSync& news) {
  // Replaces the whole entry of this activity, or adds one, and leaves the others alone.
  state->counts[news.m_info.m_task_id] = news.m_info;
  redraw();
}
void GS2U_DailyTaskCompleteRet(const msg::GS2U_DailyTaskCompleteRet& reply) {
  // Gains are only shown if the server reports no error and there is something to show.
  if (const Gains all = gains(reply); !reply.m_err_code && !all.empty())
    CommonNotice::showGained(all, {}, {}, true);
  // claimAllTasks sends no task id, so a reply without one belongs to it, errors included. The
  // callback is taken out before it runs, so it can't run twice and may itself start another
  // claim.
  if (!reply.m_task_id) std::exchange(state->answer, {})(reply);
}
const Handlers handlers{
    GS2U_DailyTaskSync, GS2U_DailyTaskUpdate, GS2U_ActionInfoAllSync, GS2U_ActionInfoSync,
    GS2U_DailyTaskCompleteRet};

// ---- events after which other activities may show or run ----

void refreshActivities() {
  // While the list is closed, neither the order nor the calendar is refreshed.
  if (!isOpen()) return;
  sortActivities();
  redraw();
  eventHub::emit(calendarChanged);
}
// An unlock only redraws, so the list keeps its last order; the events below sort anew.
const EventHandler opened{GuideManager::opened, redraw};
const EventHandler level{PlayerInfo::levelled, refreshActivities};
const EventHandler switches{ServerSwitchManager::changed, refreshActivities};
const EventHandler grown{WorldServerManager::changed, refreshActivities};
const HearsServerValue joined{valueOfWorld, 5, refreshActivities};

}  // namespace

// An unknown id gives an Activity without a row, so callers must test row before they use it.
Activity activity(int64_t id) {
  auto row = DailyActivityNewData.Get(id);
  return row ? activityOf(*row) : Activity();
}

List<int64_t> shownActivities(int64_t type) {
  List<int64_t> ids;
  if (!isOpen()) return ids;
  for (const auto& row : DailyActivityNewData.rows())
    if (row.Type == type && isVisible(row)) ids.push_back(row.ID);
  // Activities without a place get the number after the last one: with five places, 0 to 4, they
  // get 5. The stable sort then leaves them at the end in table order, and before the first sort
  // the whole list stays in that order.
  std::ranges::stable_sort(ids, {}, [last = std::ssize(state->places)](int64_t id) {
    auto place = lookUp(state->places, id);
    return place ? *place : last;
  });
  return ids;
}
// Sorts by falling priority, hence the minus sign, then by rising Turn, then by table order. All
// types share one numbering, which does no harm, as shownActivities only compares places within a
// type.
void sortActivities() {
  List<std::pair<std::pair<int64_t, int64_t>, int64_t>> order;
  for (const auto& row : DailyActivityNewData.rows())
    if (const Activity activity = activityOf(row); activity.state != NotListed)
      order.push_back({{-priority(activity), row.Turn}, row.ID});
  std::ranges::stable_sort(order, {}, [](const auto& entry) { return entry.first; });
  state->places.clear();
  // The size is read before the entry goes in, so the first activity gets place 0.
  for (const auto& [rank, id] : order) state->places.emplace(id, std::ssize(state->places));
}

int64_t shownType() { return state->type; }
void showType(int64_t type) { state->type = type; }

// ---- ways there ----

namespace {

// Whether the player's level opens any map that several servers share.
template <class Table>
bool mayEnterWorldMap(Table& maps, bool (*counts)(int64_t map)) {
  constexpr int64_t ofWorldServer = 2, byLevel = 1;
  // The tests for empty lists must come before the indexing. A map whose MapType starts with 2 and
  // whose first Entry is {1, 300} counts from level 300 on.
  return std::ranges::any_of(maps.rows(), [&](const auto& map) {
    return counts(map.ID) && !map.MapType.empty() && map.MapType[0] == ofWorldServer && !map.Entry.empty() &&
           map.Entry[0][0] == byLevel && PlayerInfo::me().level >= map.Entry[0][1];
  });
}

// Bosses and the island have a second jump, which leads to the maps that several servers share.
int64_t jumpOf(const DailyActivityNewRow& row) {
  constexpr int64_t bosses = 103, bossesOfAll = 271, island = 107, islandOfAll = 272;
  // Without an open world server that hunts across servers, the row's own jump stands.
  if (!WorldServerManager::gate.isOpen() || !WorldServerManager::huntsAcross()) return row.JumpId;
  // Takes the shared jump only if the player's level opens at least one such map, so nobody is
  // sent to maps they can't enter.
  if (row.JumpId == bosses && mayEnterWorldMap(DemonData, BorderInvasionManager::isOrdinaryMap))
    return bossesOfAll;
  if (row.JumpId == island && WorldServerManager::islandsGate.isOpen() &&
      mayEnterWorldMap(PantheonIslandData, [](int64_t) { return true; }))
    return islandOfAll;
  return row.JumpId;
}

}  // namespace

void goToActivity(const DailyActivityNewRow& row) {
  constexpr int64_t settings = 147, chosenItem = 170;  // jumps
  constexpr int64_t hangPage = 3;
  // The settings are opened directly and not by a jump, so the daily screens have to be left by
  // hand here, and their return is handed on as the callback.
  if (row.JumpId == settings) {
    const WayBack way = DailyScreenManager::wayBackHere();
    way.leave();
    return SettingsManager::Open(hangPage, way.back);
  }
  // Stays 0 if the jump isn't about an item or the row names none.
  const int64_t sought = row.JumpId == chosenItem && !row.ItemId.empty() ? row.ItemId[0] : 0;
  UIJumpManager::jumpTo(jumpOf(row), DailyScreenManager::wayBackHere(), 0, 0, sought);
}

// A sum over all activities, so a purchase for any of them changes it; buyAttempts gives it to
// until() along with the message that brings the new counts.
static int64_t allBought() {
  int64_t sum = 0;
  for (const auto& [id, counts] : state->counts) sum = math::sum(sum, counts.m_bought_count);
  return sum;
}
void buyAttempts(int64_t id) {
  const Activity sold = activity(id);
  // Nothing happens for an unknown id or for an activity that not even the highest VIP level can
  // buy.
  if (!sold.row || !mostBought(*sold.row)) return;
  const auto& row = *sold.row;
  // Copies the dungeon id, as the notice calls this after buyAttempts has returned. A number below
  // 1 is sent as 1.
  auto buy = [dungeon = row.DungeonBaseId](int64_t times) {
    send(
        msg::U2GS_buyDungeonFightCount{dungeon, std::max<int64_t>(1, times)},
        until<msg::GS2U_ActionInfoSync>(allBought));
  };
  // The count is passed as a function that looks the activity up anew, so it follows purchases
  // made while the notice is open.
  CommonNotice::openBuyCountOrVip(
      runLimits(row.DungeonBaseId).MaxBuyTimeID, [id] { return activity(id).bought; }, row.ConsumptionId, {},
      buy, DailyScreenManager::wayBackHere());
}

void claim(int64_t id) { send(msg::U2GS_DailyTaskComplete{id}); }
void claimAllTasks(Callback<const msg::GS2U_DailyTaskCompleteRet&> answer) {
  // Stored before sending, so the reply finds it. A second call replaces the callback of the
  // first, and the otherwise branch drops it so that no later reply meets an old one.
  state->answer = std::move(answer);
  send(msg::U2GS_DailyTaskComplete{}, forFree, {.otherwise = [] { state->answer = {}; }});
}

int64_t activityOfFunction(int64_t functionId) {
  int64_t visible = 0, other = 0;
  // Rows that belong to no function have 0 here and would match.
  if (!functionId) return 0;
  for (const auto& row : DailyActivityNewData.rows()) {
    if (row.Openaction != functionId) continue;
    if (isVisible(row)) visible = row.ID;
    // Second choice: hidden for now, but not outgrown, so its tips still make sense. If several
    // rows match, the last one in the table wins in both groups.
    if (!row.OverLevel || PlayerInfo::me().level < row.OverLevel) other = row.ID;
  }
  return visible ? visible : other;
}

// Switch numbers in the table are shifted by 80: 85 asks for activity 5. 0 means that no switch is
// needed.
bool isSwitchedOn(int64_t switchNumber) {
  constexpr int64_t numbersFrom = 80;
  return !switchNumber || ServerSwitchManager::activityIsOpen(switchNumber - numbersFrom);
}

// ---- red dots ----

bool isTypeRed(int64_t type) {
  if (!isOpen()) return false;
  bool isUnlimited = false;
  for (const auto& row : DailyActivityNewData.rows()) {
    if (row.Type != type) continue;
    const Activity activity = activityOf(row);
    if (activity.state != NotListed && activity.red) return true;
    // An activity without a limit gives its type a dot only while it can be played, and only until
    // markSeen has set the mark for the day.
    isUnlimited |= !row.ActiveMAX && activity.state == Goto;
  }
  return isUnlimited && ServerValueManager::isNewDayFor(unlimitedMark(type));
}
// Sets the very marks that isRed and isTypeRed read, so the keys must stay the same. Seeing one
// activity without a limit clears that dot for its whole type.
void markSeen(const DailyActivityNewRow& row) {
  if (!row.ActiveMAX) ServerValueManager::markToday(unlimitedMark(row.Type));
  if (row.ID == activityLookedAtDaily) ServerValueManager::markToday(lookedAtMark);
}

// ---- hints ----

namespace {

Activity firstClaimable() {  // the first activity whose reward waits and gives experience
  for (const auto& row : DailyActivityNewData.rows())
    if (!row.AwardEXP.empty())
      if (const Activity activity = activityOf(row); activity.state == RewardWaits) return activity;
  return {};
}
const StrengthHint hint{
    {.group = 10,
     .functionId = functionId,
     .causes = {
         {.id = 29,
          .isDue = [] { return bool(firstClaimable().row); },
          .go =
              [] {
                // Looks again at the press, as the reward may have been claimed since the hint
                // came up. The type is set before the screen opens, so that it comes up with the
                // right list.
                if (const Activity first = firstClaimable(); first.row) showType(first.row->Type);
                DailyScreenManager::openScreen({}, DailyScreenManager::DailyTask);
              }},
         {.id = 37, .isDue = hasTierReward}}}};

// Always asks for the tab of the day's tasks, where the frame's own openScreen would keep the last
// one by default.
void openScreen(Callback<> back) {
  DailyScreenManager::openScreen(std::move(back), DailyScreenManager::DailyTask);
}

}  // namespace

}  // namespace DailyTaskManager

MODULE("manager/DailyTaskManager", DailyTaskManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
