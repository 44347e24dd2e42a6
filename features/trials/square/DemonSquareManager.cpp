/*
 * Keeps what the client knows about the demon square and answers the server's messages on it.
 * Opening the tab takes two steps: openScreen() stores the argument and asks for the runs, and the
 * reply opens the panel if the hub still shows this tab. A visit starts in beginVisit(), collects
 * waves and kills in `visit`, and ends in settle(), which works out the record and opens the
 * result. What has to outlast a visit, such as the entry time and the best result, is in `state`.
 * Changes go out as events, which the tab's red dot and the screens follow.
 */
#include "features/trials/square/DemonSquareManager.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guardians/GuardianManager.h"
#include "features/teams/TeamManager.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/GuildCamp.h"
#include "host/HostTaskManager.h"
#include "host/Items.h"
#include "host/LocalPlayer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DemonSquareManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/StoryDungeonManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SceneReports.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace DemonSquareManager {
namespace {

struct State {
  DungeonRuns runs{mapID, DungeonHubManager::wayToHub, true};
  double enterTime = 0;          // when the player has entered last
  // Empty means that no opening is pending, which differs from a pending opening with argument 0.
  std::optional<int64_t> opens;  // the Offer with which the screen opens once the server has told of the runs
  // goesAlone is set before the request and is taken over into the visit on arrival, as the visit
  // doesn't exist any earlier.
  bool goesAlone = false, won = false, checksRuns = false;
  // The most experience of a visit since the login; the record before that comes from the server.
  int64_t best = 0;
};
AccountState<State> state;
MapState<SquareRun> visit;

struct Heard {
  Subscription resumed, counts;
};
ModuleState<Heard> heard;

}  // namespace

// Built anew at each call from the setup and the dungeon's row. If the row is missing, the ids of
// the pass and the run counter stay 0.
Settings currentSettings() {
  Settings settings{
      .vipFunctionId = runs().vipFunctionId(),
      .mergePrice = runs().mergePrice(),
      .lockSeconds = GetGlobalSetupParam("DemonSquad_CD"),
      .levelWithoutLock = GetGlobalSetupParam("DemonSquad_CDLevel"),
      .unlockPrice = GetGlobalSetupParam("DemonSquad_ClearCD")};
  for (const auto& cost : DungeonBaseNewData.Get(mapID).orEmpty().Consume) {
    // The second column tells what the third and fourth mean. A row {0, 1, 500, 2} makes item 500
    // the pass and takes 2 of them for each entry.
    const auto [flag, kind, id, count] = columns<4>(cost);
    enum { item = 1, run = 3 };
    if (kind == item) {
      settings.passId = id;
      settings.passesPerEntry = count;
    }
    if (kind == run) settings.runCounterId = id;
  }
  return settings;
}

DungeonRuns& runs() { return state->runs; }
int64_t passesHeld() { return ItemBags::countOf(currentSettings().passId); }
void askRuns() { send(msg::U2GS_DungeonTeamExpInfo{}); }
void buyMoreRuns(int64_t times) { runs().buy(times); }
// The flag has to be set before sending, as beginVisit() reads it on arrival. If the request comes
// to nothing, it is cleared again, or a later visit with a team would count as alone.
static void goAlone(const auto& request) {
  state->goesAlone = true;
  send(request, {.otherwise = [] { state->goesAlone = false; }});
}
void enterAlone() { goAlone(msg::U2GS_enterDungeonTeamExp{mapID, runs().runsAtOnce()}); }
void formTeam() {
  // Clears what an earlier solo request may have left, so that the team's visit gets its bonus
  // shown.
  state->goesAlone = false;
  const WayBack hub = DungeonHubManager::wayToHub();
  hub.leave();
  TeamManager::openTeamPanel(hub.back, mapID);
}

// With a lock of 600 seconds and an entry 45.7 seconds ago, 600 - 45 = 555 are left. An enterTime
// of 0 lies so far back that nothing is left. The upper bound matters if the entry time is ahead
// of the client's clock.
int64_t secondsLocked() {
  const auto settings = currentSettings();
  if (PlayerInfo::myLevel() >= settings.levelWithoutLock) return 0;
  return std::clamp<int64_t>(
      settings.lockSeconds - math::floor(timer::time() - state->enterTime), 0, settings.lockSeconds);
}
// The player may take a while to answer, and the lock can run out meanwhile. So it is checked
// again after the confirmation and once more before the request goes out. The lambdas copy what
// they use, because they run after this function has returned.
void payToUnlock() {
  const int64_t price = currentSettings().unlockPrice, coin = CurrencyItem::boundDiamonds;
  auto isLocked = [] {
    if (!secondsLocked()) say("DemonSquare_Desc7");  // it has opened by itself
    return secondsLocked() > 0;
  };
  auto unlock = [isLocked] {  // diamonds may have to stand in, which is asked as well
    if (isLocked()) send(msg::U2GS_clearEnterMapTime{mapID});
  };
  auto pays = [price, isLocked, unlock](bool) {
    if (isLocked()) pay({coin, price}, {}, unlock, runs().around());
  };
  CommonNotice::confirm(
      {.title = phrase("DemonSquare_Desc3"),
       .content = phrase("DemonSquare_Desc4", coin, price),
       .buttons = noOrYes("DemonSquare_Desc6", "DemonSquare_Desc5", pays)});
}

// A reference to the visit itself: what the panels write through it, settle() and leaveAgain()
// see.
SquareRun& currentRun() { return *visit; }
bool isWon() { return state->won; }
void setOffersRuns(bool checks) { state->checksRuns = checks; }
bool offersRuns() { return state->checksRuns; }

int64_t teamAddition() { return visit->alone ? 0 : expAddition(TeamManager::expBuff()); }
int64_t expAddition(int64_t buffId) {
  constexpr int64_t experience = 301;
  // The parameter counts hundredths of a percent: 2950 gives 29, as the rest is cut off.
  return ScriptCallHost::GetBuffAttrPara(buffId, experience) / 100;
}
// 100 * 0.29 comes out just under 29, and floor alone would make it 28. Rounding to two places
// first gives 29, while a true fraction still goes down: 0.299 gives 29.
int64_t percentOf(double share) { return math::floor(rounded(100 * share, 2)); }
int64_t inspireAddition() {
  const auto& map = MapsettingData.Get(mapID).orEmpty();
  int64_t total = 0;
  // The two lists belong together column by column. Stopping at the shorter one keeps the index
  // within both.
  for (int64_t column = 0;
       column < std::min(std::ssize(map.InspireConsume), std::ssize(map.InspireAttribute)); ++column) {
    // The fifth number of the cost row is how often this inspire can be bought; the effect counts
    // that many times.
    const int64_t most = map.InspireConsume[column][4];
    total += BattleManager::GetBuffEffect(map.InspireAttribute[column][0]).value * most;
  }
  // Divided once at the end, so that remainders add up: 150 and 150 give 3, where dividing each
  // would give 2.
  return total / 100;
}

namespace {

// The hub's page

void updateTabDot() { DungeonHubManager::setTabRed(DungeonHubManager::demonSquare, runs().today.left() > 0); }

// Takes in the runs and the entry time, and finishes an opening that openScreen() has begun. The
// event goes out before the checks, so listeners hear of the new runs even when no screen is to
// open.
void GS2U_DungeonTeamExpInfo(const msg::GS2U_DungeonTeamExpInfo& info) {
  runs().today = {info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay};
  for (const auto& dungeon : info.m_dungeon_list)
    if (dungeon.m_dungeonID == mapID) state->enterTime = double(dungeon.m_enterTime);
  eventHub::emit(runsChanged);
  // The player may have closed the hub or chosen another tab while the reply was on its way. The
  // pending argument is kept in that case.
  if (!state->opens || DemonSquarePanel.isOpen() || !DungeonHubManager::DungeonHubPanel.isOpen() ||
      DungeonHubManager::chosenTab() != DungeonHubManager::demonSquare)
    return;
  DungeonHubManager::setCanSwitchTabs(false);  // until it has opened
  // Taking the argument out makes sure that the next reply, such as the daily one, only refreshes
  // the numbers.
  DemonSquarePanel.Open(*std::exchange(state->opens, {}));
}
void GS2U_clearEnterMapTimeResult(const msg::GS2U_clearEnterMapTimeResult& reply) {
  if (refused(reply.m_result)) return;
  // 0 makes secondsLocked() give 0 at once, without waiting for new data from the server.
  state->enterTime = 0;
  say("DemonSquare_Desc7");
  eventHub::emit(unlocked);
}

// Called by name after the player has used an item: some give more runs.
void addRunsOf(int64_t itemId) {
  const int64_t runCounter = currentSettings().runCounterId;
  // Without a counter in the settings, 0 would match items whose first parameter is 0, so that
  // case leaves early.
  if (!runCounter || ScriptCallHost::GetItemUseParam1(itemId) != runCounter) return;
  // Raises the maximum locally: with 1 of 2 runs used, an item worth 1 makes it 1 of 3.
  runs().today.m_maxFightCount += ScriptCallHost::GetItemUseParam2(itemId);
  say("AutoExport1604");
  eventHub::emit("CopyCountAddition");
  eventHub::emit(runsChanged);
}

// Opens the hub's tab. During one task of the story, leads to the map where the player learns this fight.
void openScreen(int64_t argument) {
  constexpr int64_t guideTask = 4000000, guideMap = 2910002;
  auto task = HostTaskManager::GetMainTask();
  // Only the untouched guide task leads to the guide map. Once it has progress, the tab opens as
  // usual.
  if (!task || task->id != guideTask || task->m_progress > 0) {
    state->opens = argument;
    return askRuns();
  }
  // goAlone() marks this visit as solo too, so no team bonus is shown in it.
  if (DungeonManager::canEnterMapOrSays(guideMap)) goAlone(msg::U2GS_EnterCopyMap{guideMap});
}
const DungeonHubManager::HubTab hubTab{
    {.id = DungeonHubManager::demonSquare,
     .tabGroup = DungeonHubManager::always,
     .nameKey = "DemonSquare_Desc8",
     .dungeonID = mapID,
     .tabFunctionId = gate.functionId,
     .tabSwitchId = gate.switchId,
     .runPriceKey = "DemonSquad_TimesConsum",
     .promotionKind = 4,
     .screen = "DemonSquarePanel",
     .open = openScreen}};

// In the square

// Offers a guardian that gives more experience to a player who has none.
void offerExperienceGuard() {
  constexpr int64_t guardian = 1200000, canBeActivated = 3, guide = 1690;
  if (GuardianManager::experienceGuardKind()) return;  // the player wears one
  PushItemManager::offerGuardian(guardian, canBeActivated);
  PushItemManager::holdBack(false);
  PushItemManager::Open();
  GuideManager::execHereInTurn(guide);
}

void beginVisit(int64_t) {
  if (const auto task = HostTaskManager::GetMainTask(); task && GameSceneManager::IsDemonSquareGuid()) {
    // After a lost connection the map loads anew. The next task may have begun by then.
    if (!visit->task) visit->task = task->id;
    if (visit->task == task->id) TaskManager::advanceMainTask();
  }
  // This runs again when the map is reloaded, and by then goesAlone has been used up. With a plain
  // assignment the visit would lose its mark; |= keeps it.
  visit->alone |= std::exchange(state->goesAlone, false);
  runs().resetOnEntry();
  DemonSquareBattleInfoPanel.Open();
}
void GS2U_MonsterTotalWave(int64_t waves) {
  if (waves <= 0) return;
  visit->waveCount = waves;
  visit->currentWave = 0;  // a new fight
  eventHub::emit(wavesChanged);
}
void GS2U_MonsterDeadWave(int64_t wave) {
  // The total has to come first: while waveCount is 0, any wave above 0 is dropped here.
  if (wave > visit->waveCount) return;
  visit->currentWave = wave;
  eventHub::emit(wavesChanged);
}

// Its end

std::string perMinute() {
  // 120 seconds and 5001 experience give 2 minutes and 2500 per minute. Under a minute the answer
  // is "0", which also avoids dividing by zero.
  const double minutes = BattleManager::TotalCountDown() / 60;
  if (minutes < 1) return "0";
  return ScriptCallHost::GetNumberString(math::floor(double(BattleManager::TotalGainExp()) / minutes));
}

// Handles the end for a team as well as for the guide fight, which hands over nothing but whether
// it was won.
void settle(const msg::GS2U_TeamCopyMapSettleAccounts& end) {
  const bool won = state->won = end.m_isWin == 1;
  // The server's figure replaces the client's own count. It has to be in place before perMinute()
  // and `exp` read the total below.
  if (won && end.m_exp > 0) BattleManager::SetTotalGainExp(end.m_exp);
  const bool isThere = !DungeonManager::isMainCity();  // the result may come late
  // In the main city the player's control and follower are no longer the fight's business, so they
  // are left alone there.
  if (isThere) {
    LocalPlayer::SetAIControl(false);
    LocalPlayer::UnloadFollowObject();
  }

  // `best` is the older record, taken before state->best changes, since the description compares
  // with it. From 1000 to 1105 is 10.5 percent, shown as 11. With no earlier record there is
  // nothing to divide by, and the text stays empty.
  const int64_t exp = BattleManager::TotalGainExp(),
                best = std::max(state->best, ServerValueManager::info().demonSquareBestExp);
  // A lost fight or an equal result is no record.
  const bool isBest = won && exp > best;
  if (isBest) state->best = exp;
  CommonNotice::openDemonSquareResult(
      {.isWon = won,
       .usualLabels = true,
       .firstValue = str(visit->killCount),
       .secondValue = phrase("DemonSquare_Desc61", perMinute()),
       .thirdValue = ScriptCallHost::GetNumberString(exp),
       .expFactor = end.m_exp_multi,
       .intimacyText = intimacyGainText(end.m_name_list, end.m_intimacy),
       .description = isBest && best > 0
                          ? phrase("DemonSquare_Desc86", math::ceil(double(exp - best) * 100 / double(best)))
                          : "",
       .isRecord = isBest,
       .hidesBattleScreens = isThere});
}
const MapRule maps{
    {.ais = {mapAI},
     .entered = beginVisit,
     .waves = GS2U_MonsterTotalWave,
     .waveOver = GS2U_MonsterDeadWave,
     .endedForTeam = settle}};

// Called by name after the fight in which the player learns the square.
void showResult(const msg::GS2U_CopyMapSettleAccounts& end) { settle({.m_isWin = end.m_isWin}); }

// Sends the request to leave again, as it may have been lost with the connection.
void leaveAgain() {
  const bool isThere =
      ScriptCallHost::GetCurrentSceneMapAI() == mapAI || GameSceneManager::IsDemonSquareGuid();
  // Nothing to repeat unless the player had asked to leave and is still on one of the two kinds of
  // square.
  if (!visit->isLeaving || !isThere || DungeonManager::isMainCity()) return;
  // A request that is still under way would otherwise be doubled. isLeaving stays set, so the next
  // resumed connection checks again.
  if (underWay<msg::U2GS_RequestEnterMap>()) return;
  visit->isLeaving = false;
  DungeonManager::enterOrLeaveMap();
}

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  // Replies about other dungeons' purchases arrive here too, and mustn't change these runs.
  if (dungeonOfPurchase(reply) == mapID) runs().applyPurchase(reply);
}

void GS2U_mergeFightCountResult(const msg::GS2U_mergeFightCountResult& reply) {
  if (mergedDungeon() == mapID) applyMerge(runs(), reply);
}

const Handlers handlers{
    GS2U_DungeonTeamExpInfo, GS2U_clearEnterMapTimeResult, GS2U_buyDungeonFightCountResult,
    GS2U_mergeFightCountResult};
// The dot hangs on runsChanged, so whoever changes the runs has only to emit that event.
void reg() {
  handlers.reg();
  heard->resumed = eventHub::subscribe(SceneReports::connectionResumed, leaveAgain);
  heard->counts = eventHub::subscribe(runsChanged, updateTabDot);
}
void unreg() {
  handlers.unreg();
  *heard = {};
}

}  // namespace
}  // namespace DemonSquareManager

// The strings are what callers by name depend on: a function can be renamed freely, but its string
// can't.
MODULE(
    "ui/DemonSquarePanel/DemonSquareManager", DemonSquareManager, reg, knownAs("UnReg", unreg),
    knownAs("RequestDemonSquareData", askRuns), knownAs("RefreshDemonSquareRedPoint", updateTabDot),
    knownAs("OpenSettlePanel", showResult), knownAs("RecvUseAddCountItem", addRunsOf),
    knownAs("OpenGuardPushItemPanel", offerExperienceGuard))

}  // namespace layer
