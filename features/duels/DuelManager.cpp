/*
 * Keeps what the server tells about duels and answers the questions of the screens and other
 * features. Replies are written into state, which belongs to the account, or into record, which
 * holds for one day, and then the event for changes is emitted so that open screens draw
 * themselves again. Claims and purchases change these copies only after the server has agreed.
 * Menu entries, red points and jumps use the same gate and the same state. openScreen() first asks
 * for the season and opens the main screen with the answer.
 */
#include "features/duels/DuelManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "config/lastReached.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "features/duels/DuelManagerPrivate.h"
#include "features/duels/duels.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/WorldServer.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/screens/AutoMatchSwitch.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DuelManager {
namespace {

constexpr Gate gate{.functionId = 206, .switchId = 76};

struct State {
  List<Task> tasks;
  // The division is kept here as well as in record, because record is lost with the day or through
  // forgetSeason().
  int64_t division = 0, rivalsDivision = 0;
};
AccountState<State> state;
DayState<std::optional<msg::GS2U_GetOneFightRet>> record;  // today's: it tells how many fights are left

void emitChanged() { eventHub::emit(changed); }

// Decides between the columns for one server and for joined ones, both for the open days and for
// the reward tiers.
bool isAcrossServers() { return WorldServerManager::isSharedMap(MapAi::duel1v1); }

List<OpenWindow::Hours> openHoursToday() {
  const auto row = FunctionForeData.Get(key(gate.functionId, 1));
  if (!row) return {};
  // The table counts Sunday as 7, while the host gives 0 for it.
  const int64_t today = ScriptHostManager::DayOfWeek() ? ScriptHostManager::DayOfWeek() : 7;
  // A day that isn't listed has no hours at all, just like a missing row, so the window stays
  // closed.
  if (!contains(isAcrossServers() ? row->WeekUnite : row->Week, today)) return {};
  return {{row->TimeStart, row->TimeEnd}};
}
const OpenWindow window{{.functionId = gate.functionId, .switchId = gate.switchId, .today = openHoursToday}};

// Unlike rewardsWait(), this counts boxes too, as the menu has to point to everything that can be
// claimed.
bool isRed() {
  return RedPoint::waits(RedPoint::duel) || rewardsWait() || std::ranges::any_of(state->tasks, &Task::waits);
}
const MainMenuEntry entry{
    {.name = "OneFightBtn", .gate = gate, .area = MainMenuEntry::activities, .red = isRed}};
const MainMenuEntry running{
    {.name = "OneFightOpenBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return window.isOpen(); },
     .red = isRed}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

const EventHandler newDay{TimeManager::serverDayBegins, [] {  // boxes count the fights of one day
                            // Progress and claim are cleared together; a box left as claimed
                            // couldn't be claimed again today. Tasks that aren't boxes run on over
                            // several days and keep theirs.
                            for (Task& task : state->tasks)
                              if (task.isBox()) task.progress.m_value = task.progress.m_isAward = 0;
                            emitChanged();
                          }};

// What the server tells

void GS2U_GetOneFightRet(const msg::GS2U_GetOneFightRet& reply) {
  *record = reply;
  (*record)->m_seasonEndTime -= 1;  // the last second of the season, so that its date is the last day
  state->division = reply.m_office;
  emitChanged();
}

// Remembered so that divisionOf() can give the rival's division for any type but 0.
void GS2U_OneFightMatchSucceed(const msg::GS2U_OneFightMatchSucceed& news) {
  state->rivalsDivision = news.m_office;
}
// The server has begun to look for a rival, but the player has left the
// screen meanwhile: the search is cancelled.
void GS2U_ChangeOneFightMatchStateRet(const msg::GS2U_ChangeOneFightMatchStateRet& reply) {
  // An open main screen has taken matching and handles the reply itself, so only a search without
  // a screen is cancelled here.
  if (!reply.m_result && reply.m_state && !matching.taken())
    send(msg::U2GS_ChangeOneFightMatchState{0}, quietlyForFree);
}
void GS2U_OneFightSettleResult(const msg::GS2U_OneFightSettleResult& end) {
  // A result that arrives when the player is no longer on the duel map opens nothing.
  if (DungeonManager::map().ai != MapAi::duel1v1) return;
  // The second value is the score after the fight: with 120 points before and 15 won it is 135.
  // The stored season isn't changed by this.
  DuelResultPanel.Open({end, season().orEmpty().m_score + end.m_score});
}
void GS2U_OneFightOfficeChange(const msg::GS2U_OneFightOfficeChange& news) {
  state->division = news.m_office;
  // The copy in the season has to follow, since the main screen reads the division from there.
  if (*record) (*record)->m_office = news.m_office;
  DuelDivisionChangePanel.Open({division(news.m_oldOffice), division(news.m_office)});
  emitChanged();
}

void GS2U_OneFightRingAttainmentRet(const msg::GS2U_OneFightRingAttainmentRet& all) {
  // The reply is the whole list, so the old one is dropped first. The target is the second number
  // of CondPara; a task without a table row or without that number is left out.
  state->tasks.clear();
  for (const auto& progress : all.m_infoList)
    if (const auto row = Fight1V1TaskData.Get(progress.m_attainmentDataID); row && row->CondPara.size() > 1)
      state->tasks.push_back({progress, row->CondPara[1]});
  // From here on the tasks themselves tell whether something can be claimed, so the server's red
  // point is put out.
  RedPoint::markLookedAt(RedPoint::duel);
  emitChanged();
}

// The text is said only where the player sees the claim, on one of the two screens; the event goes
// out in any case.
void sayClaimed() {
  if (DuelMainPanel.isOpen() || DuelTaskPanel.isOpen()) say("领取成功");
  emitChanged();
}
void GS2U_GainOneFightRingAttainmentRet(const msg::GS2U_GainOneFightRingAttainmentRet& reply) {
  if (refused(reply.m_result)) return;
  // The task is marked here, so its red point goes out without asking for the list again.
  for (Task& task : state->tasks)
    if (task.progress.m_attainmentDataID == reply.m_attainmentDataID) task.progress.m_isAward = 1;
  sayClaimed();
}
void GS2U_GainOneFightDailyAwardRet(const msg::GS2U_GainOneFightDailyAwardRet& reply) {
  if (refused(reply.m_result)) return;
  if (*record) (*record)->m_isGetDayAward = true;
  sayClaimed();
}

constexpr int64_t purchaseOfDuel = 3;
void GS2U_SpecMapBuyNumberOfChallengesRet(const msg::GS2U_SpecMapBuyNumberOfChallengesRet& reply) {
  // The reply doesn't say here what was bought, so kind and number come from the request it
  // answers. Purchases of another kind use the same message and must not add duels.
  const auto purchase = asked<msg::U2GS_SpecMapBuyNumberOfChallenges>();
  // Refusals and an unknown season are ignored too. Otherwise one bought fight turns 2 left into
  // 3, and also counts towards the limit in buyFight().
  if (reply.m_result || !purchase || purchase->m_type != purchaseOfDuel || !*record) return;
  (*record)->m_fightCount += purchase->m_buyNumber;
  (*record)->m_buyHistory += purchase->m_buyNumber;
  emitChanged();
}

const Handlers handlers{
    GS2U_GetOneFightRet,
    GS2U_OneFightMatchSucceed,
    GS2U_ChangeOneFightMatchStateRet,
    GS2U_OneFightSettleResult,
    GS2U_OneFightOfficeChange,
    GS2U_OneFightRingAttainmentRet,
    GS2U_GainOneFightRingAttainmentRet,
    GS2U_GainOneFightDailyAwardRet,
    GS2U_SpecMapBuyNumberOfChallengesRet};

int64_t divisionOf(int64_t type) { return type ? state->rivalsDivision : state->division; }

void buyOneFight() { send(msg::U2GS_SpecMapBuyNumberOfChallenges{purchaseOfDuel, 1}); }

}  // namespace

// What others ask

void openScreen(Callback<> back, bool again) {
  // With the gate closed, back is called at once, so the caller's screen can return.
  if (!gate.isOpen()) {
    say("AutoExport613");
    return back();
  }
  // The screen opens with the answer, not before it, so that it finds a season to show.
  send(msg::U2GS_GetOneFightInfo{}, DuelMainPanel.onceAnswered({std::move(back), again}));
}
// Only asks: the empty callback replaces an earlier one that would open the screen.
void askStanding() {
  send(msg::U2GS_GetOneFightInfo{}, {.then = [] {}});
}
// Points into today's record, so the result must not be kept: the next reply or forgetSeason()
// changes or empties it.
LookupResult<msg::GS2U_GetOneFightRet> season() { return *record ? &**record : nullptr; }
void forgetSeason() { record->reset(); }
void findMatches() { matching.tell(&Matching::findMatches); }
bool isAuto() { return AutoMatchSwitch::isOn(autoMatch); }
void setAuto(bool on) {
  // Emits the event itself, so that everything showing the switch follows.
  AutoMatchSwitch::set(autoMatch, on);
  eventHub::emit(changed);
}

const List<Task>& tasks() { return state->tasks; }
// Claims of the assistant go out quietly: nobody waits for them.
static Awaited asPlayed() { return AssistantManager::assistantIsPlaying() ? quietly : Awaited(); }
void claim(int64_t taskId) { send(msg::U2GS_GainOneFightRingAttainment{taskId}, asPlayed()); }
void claimDaily() { send(msg::U2GS_GainOneFightDailyAward{}, asPlayed()); }
// Joins two sources: first the rows of AwardBoxNewTwo that match both the tower step and the tier,
// then the usual rewards of that tier. An unknown task gives an empty row and so no rewards of its
// own.
List<ItemCellData> rewardsOf(int64_t taskId) {
  const auto& row = Fight1V1TaskData.Get(taskId).orEmpty();
  const int64_t tier = rewardTier(row.OrderReward);
  // Floors below the first step count as step 0.
  const auto towerStep = lastReached(row.Hierarchy, ServerValueManager::info().dragonTowerFloors).value_or(0);
  List<ItemCellData> cells;
  for (const auto& [rowStep, rowTier, item, isBound, count] : rowsOf<5>(row.AwardBoxNewTwo))
    if (rowStep == towerStep && rowTier == tier) cells.push_back({.m_itemId = item, .m_itemNum = count});
  for (const auto& cell : CommonUI::rewards(row.Award, tier)) cells.push_back(cell);
  return cells;
}

// The last fitting row wins, so rows have to be sorted by rising level. For {0, 1, 1}, {0, 100, 2}
// and {2, 100, 3} at world level 120, a single server gets tier 2 and joined ones tier 3; at level
// 50 both get tier 1.
int64_t rewardTier(const List<List<int64_t>>& tiers) {
  enum Servers : int64_t { any, single, joined };
  const Servers servers = isAcrossServers() ? joined : single;
  int64_t tier = 0;
  for (const auto& [rowServers, fromLevel, rowTier] : rowsOf<3>(tiers))
    if ((rowServers == any || rowServers == servers) && fromLevel <= ServerValueManager::info().worldLevel)
      tier = rowTier;
  return tier;
}

Division division(int64_t id) {
  const auto row = Fight1V1BaseData.Get(id);
  return row ? Division{phrase(row->Name), row->Photo, row->Photo1} : Division();
}

// For its screens

int64_t ownDivision() { return state->division; }
bool rewardsWait() {
  // A daily reward needs a known season and a division above 0. Boxes are left out, because they
  // show their own state on the main screen.
  return (season() && season()->m_office > 0 && !season()->m_isGetDayAward) ||
         std::ranges::any_of(state->tasks, [](const Task& task) { return !task.isBox() && task.waits(); });
}

void buyFight(const WayBack& around) {
  constexpr int64_t mayBuy = 3053;
  const int64_t bought = season().orEmpty().m_buyHistory;
  // Once the bought fights reach what the VIP level allows, the player is shown that VIP power
  // instead of an offer. An unknown season counts as none bought.
  if (bought >= VipManager::valueOf(mayBuy)) return CommonNotice::openVipPower(mayBuy, bought, around);
  // buyOneFight() only sends the request; the fight is added when the reply arrives.
  duels::offerFight(
      {.dayMark = "Fight1v1Buy",
       .prices = ScriptCallHost::GetGlobalSetupParam("Fight1V1Pay"),
       .usualPrice = 200,
       .tooPoor = "AutoExport1286"},
      buyOneFight);
}

}  // namespace DuelManager

namespace Fight1V1Manager = DuelManager;  // its name outside the layer
MODULE(
    "manager/Fight1V1Manager", Fight1V1Manager, knownAs("GetPlayerOffice", divisionOf),
    knownAs("openPanel", openScreen))

}  // namespace layer
