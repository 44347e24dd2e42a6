/*
 * Keeps the bone yard's shared data and turns server messages into changes of it. Handlers write
 * the day's counts and the run into state, then tellCounts() or an emitted runChanged makes the
 * screens redraw; those read through counts(), run() and the helpers built on them. A run begins
 * with GS2U_BoneYardBaseInfo, is altered piece by piece by the update messages and ends in
 * finishRun(), which also serves sweeps. Calls about building spots and selected monsters come in
 * through the names given to MODULE.
 */
#include "features/trials/boneyard/BoneYardManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/GhostGoManager.h"
#include "host/Setup.h"
#include "schema/DungeonManager.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/gains/Gains.h"
#include "shared/guides/FeatureWays.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace BoneYardManager {
namespace {

struct State {
  RunCounts counts;
  // Stays after the end of a run until the next GS2U_BoneYardBaseInfo replaces it.
  std::optional<msg::BoneYardRun> run;
};
AccountState<State> state;
MapState<bool> callsBosses;  // callsEveryBoss()

struct NextWave {
  msg::GS2U_dungeons_round_next news = {};
  // When the news arrived, on the clock of timer::time().
  double toldAt = 0;
};
MapState<NextWave> nextWave;

}  // namespace

// Today's runs

RunCounts& counts() { return state->counts; }
void tellCounts() {
  // The hub's tab is marked red as long as a run is left today.
  DungeonHubManager::setTabRed(DungeonHubManager::boneYardTrial, counts().left() > 0);
  eventHub::emit(countsChanged);
}

int64_t runsForSale() {
  // With an allowance of 5 and 2 runs bought, 3 remain. The floor of 0 covers an allowance below
  // the number already bought.
  return std::max<int64_t>(0, VipManager::valueOf(vipRuns) - counts().m_buyFightCountDay);
}
bool SweepNeeds::areMet() const {
  return PlayerInfo::myLevel() >= level || VipManager::levelInForce() >= vip;
}
SweepNeeds sweepNeeds() {
  return {
      ScriptCallHost::GetGlobalSetupParam("WalkDemon_Sweep1"),
      ScriptCallHost::GetGlobalSetupParam("Maigu_sdVIP", 10)};
}

LookupResult<DungeonBaseNewRow> dungeonRow() { return DungeonBaseNewData.Get(mapID); }
int64_t levelToEnter() { return entryLevel(dungeonRow().orEmpty()); }

List<ItemCellData> rewards() { return shownItems(dungeonRow().orEmpty()); }

void openHubPage(Callback<> back) { DungeonHubManager::openHubTab(DungeonHubManager::boneYardTrial, back); }

namespace {

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  // The message also answers purchases for other dungeons, so the dungeon is compared first and
  // refused() never sees their results.
  if (dungeonOfPurchase(reply) != mapID || refused(reply.m_result)) return;
  counts().addBought(reply.m_times);
  tellCounts();
}
void GS2U_DungeonBoneYardInfoRet(const msg::GS2U_DungeonBoneYardInfoRet& reply) {
  counts() = {reply.m_fight_ount, reply.m_max_count, reply.m_buy_count_day};
  tellCounts();
}

// The hub's page

const DungeonHubManager::HubTab hubTab{
    {.id = DungeonHubManager::boneYardTrial,
     .tabGroup = DungeonHubManager::always,
     .nameKey = "NewMiaoShuDesc20",
     .dungeonID = mapID,
     .tabFunctionId = 185,
     .tabSwitchId = 63,
     .runPriceKey = "ConsTimeID_Dun23",
     .screen = "DemonicHuntingPanel",
     .open = [](int64_t) { BoneYardMainPanel.Open(); }}};

}  // namespace

// Towers

LookupResult<msg::BoneYardRun> run() { return state->run ? &*state->run : nullptr; }
int64_t soulsLeft() { return run() ? run()->m_soul : 0; }

LookupResult<msg::DefTower> towerAt(int64_t spot) {
  if (!run()) return {};
  return lookUp(run()->m_towers, spot, &msg::DefTower::m_index);
}

LookupResult<TowerDefRow> towerRow(int64_t kind, int64_t level) { return TowerDefData.Get(key(kind, level)); }
bool canGrow(const msg::DefTower& built) {
  // The row of the tower's present level holds the price of the next one; a price of 0 means that
  // there is none. At a price of 50, 49 souls give false and 50 give true.
  auto row = towerRow(built.m_id, built.m_lv);
  return row && row->Consume > 0 && row->Consume <= soulsLeft();
}
Node showIcon(Node place, int64_t kind) {
  auto row = towerRow(kind);
  // A kind without a row hides the place and gives an empty node. The place is shown again as soon
  // as a valid kind is drawn into it.
  place.setActive(bool(row));
  if (!row) return {};
  const Node icon = Prefabs::loadOnce(place, "TowerItem", "UI/Prefabs/GhostGoGoGo/TowerItem");
  icon.child("raw").setTexture(str("Textures/png/itemicon/", row->Icon));
  return icon.child("Image1");
}

void stepOnto(int64_t spot) {
  // Without a run, or with a tower on the spot, nothing opens.
  if (run() && !towerAt(spot)) BoneYardBuildPanel.Open(spot);
}

// Waves and their bosses

double secondsToWave() {
  enum From { now = 1, start };  // m_time counts from the news, or from the start of the fight
  const auto& [news, toldAt] = *nextWave;
  const auto& map = DungeonManager::map();
  if ((news.m_type != now && news.m_type != start) || map.state == DungeonManager::Map::ended) return 0;
  // For news of type now with m_time 30 that came at 100, the clock at 110 gives 30 + 100 - 110 =
  // 20. For type start with stateTime 95, the same numbers give 15. The result falls below 0 once
  // the wave is due.
  return news.m_time + (news.m_type == now ? toldAt : map.stateTime) - timer::time();
}

int64_t waves() { return std::ssize(TowerDefProData.rows()); }
Cost bossPrice(int64_t wave) {
  // The wave must have a row in the table, as the result isn't checked; hence the default of 1
  // rather than 0.
  const auto& price = TowerDefProData.Get(wave)->CallBossConsume;
  return {price[0], price[1]};
}
bool& callsEveryBoss() { return *callsBosses; }
void summonBoss(int64_t wave) {
  if (!run()) return;
  // The flag belongs to the run's current wave and is renewed by the batch update, so a second
  // call in the same wave ends here without a request.
  if (run()->m_is_call_boss) return say("每波只能召唤一只boss");
  send(msg::U2GS_BoneYardCallBoss{.m_batch = wave ? wave : run()->m_batch});
}

namespace {

const MapRule maps{{.ais = {MapAi::boneYardTrial}, .entered = [](int64_t) { BoneYardBattlePanel.Open(); }}};

void stepOff() { BoneYardBuildPanel.Hide(); }
void openTower(int64_t unitId) {
  if (!run()) return;
  // The engine hands over the id of whatever unit was selected; only a tower of this run has a
  // match, and other monsters open nothing.
  auto found = lookUp(run()->m_towers, unitId, &msg::DefTower::m_monster_uid);
  if (found) BoneYardTowerPanel.Open(*found);
}

// The run

void GS2U_BoneYardBaseInfo(const msg::GS2U_BoneYardBaseInfo& start) {
  state->run = start.m_base;
  eventHub::emit(runChanged);
}

// Applies a change to the present run. News without a run is ignored.
template <class Change>
void changeRun(Change change) {
  if (!state->run) return;
  // The change gets the stored run itself, so run() and soulsLeft() see each assignment at once.
  // The event comes last, so that listeners read the finished state.
  change(*state->run);
  eventHub::emit(runChanged);
}

void GS2U_BoneYardBaseUpdate_Batch(const msg::GS2U_BoneYardBaseUpdate_Batch& update) {
  changeRun([&](msg::BoneYardRun& run) {
    run.m_is_call_boss = update.m_is_call_boss;
    // The flag above and the batch must both be stored before summonBoss() runs, since it reads
    // them from the run. Going from wave 3 to 4 announces the wave and may call its boss; a
    // repeated 4 only refreshes the flag, for example after a boss was called.
    if (std::exchange(run.m_batch, update.m_batch) >= update.m_batch) return;
    if (*callsBosses) summonBoss();
    eventHub::emit(newBatch, update.m_batch);
  });
}
void GS2U_dungeons_round_next(const msg::GS2U_dungeons_round_next& news) {
  *nextWave = {news, timer::time() - message::secondsSinceArrival()};
}
void GS2U_BoneYardBaseUpdate_Soul(const msg::GS2U_BoneYardBaseUpdate_Soul& update) {
  changeRun([&](msg::BoneYardRun& run) {
    // Has to be set before the loop, because canGrow() compares prices with the souls in this same
    // run.
    run.m_soul = update.m_soul;
    for (const auto& tower : run.m_towers) GhostGoManager::ShowUpLevelVfx(tower.m_index, canGrow(tower));
  });
}
void GS2U_BoneYardBaseUpdate_Exp(const msg::GS2U_BoneYardBaseUpdate_Exp& update) {
  changeRun([&](msg::BoneYardRun& run) { run.m_exp = update.m_exp; });
}
void GS2U_BoneYardBaseUpdate_Escape(const msg::GS2U_BoneYardBaseUpdate_Escape& update) {
  changeRun([&](msg::BoneYardRun& run) { run.m_escape_num = update.m_escape_num; });
}
void GS2U_BoneYardBaseUpdate_Tower(const msg::GS2U_BoneYardBaseUpdate_Tower& update) {
  changeRun([&](msg::BoneYardRun& run) {
    const msg::DefTower& tower = update.m_towers[0];  // the list holds only the tower that has changed
    // Removing the old entry first keeps at most one tower for each spot, whether this is a new
    // tower, another level or a removal. A tower without a unit id is gone: it isn't added again,
    // and its upgrade mark is cleared.
    erase_if(run.m_towers, [&](const auto& old) { return old.m_index == tower.m_index; });
    const bool stands = tower.m_monster_uid;
    if (stands) run.m_towers.push_back(tower);
    GhostGoManager::ShowUpLevelVfx(tower.m_index, stands && canGrow(tower));
  });
}

void GS2U_CreateDefTowerRet(const msg::GS2U_CreateDefTowerRet& reply) {
  // Ends the guide effect that the battle panel shows while no tower stands.
  if (!refused(reply.m_err_code)) GhostGoManager::RemoveGuidVfx();
}
// Success needs no step here, as the flag for the called boss comes with the batch update.
void GS2U_BoneYardCallBossRet(const msg::GS2U_BoneYardCallBossRet& reply) { refused(reply.m_err_code); }

// The end of a run, or a sweep

void leaveMap() {
  FeatureWays::leaveFor([] { openHubPage(); });
}
void finishRun(const msg::BoneYardEnd& end) {
  if (refused(end.m_err_code)) return;
  // A sweep ends with the same data but outside the bone yard's map, so the map tells the two
  // apart.
  const bool fought = DungeonManager::map().ai == MapAi::boneYardTrial;
  const bool inHub = DungeonHubManager::DungeonHubPanel.isOpen();
  // The way back must be taken while the hub is still open, before closeHub() below.
  auto toHub = [back = inHub ? DungeonHubManager::backFromHub() : Callback<>()] {
    if (!BoneYardMainPanel.isOpen()) openHubPage(back);
  };
  auto sweepAgain = [toHub] {
    toHub();
    BoneYardSweepPanel.Open(0);
  };
  CommonNotice::BattleResult settle{
      .isWon = true,
      .gains = gains(end),
      .dungeonId = fought ? mapID : 0,
      .leave = fought ? Callback<>(leaveMap) : toHub,
      .hidesBattleScreens = fought};
  // This run isn't counted yet: 2 left means that one remains for another sweep, while 1 left is
  // the run just finished.
  if (!fought && counts().left() > 1) settle.pressSecond = sweepAgain;
  CommonNotice::openBattleResult(settle);
  if (inHub) DungeonHubManager::closeHub();
  // Counts the run here without waiting for new counts from the server; the check keeps the number
  // from passing the maximum.
  if (counts().left() > 0) ++counts().m_fightCount;
  tellCounts();
}
void GS2U_BoneYardResult(const msg::GS2U_BoneYardResult& end) { finishRun(end); }
void GS2U_BoneYardMopUpRet(const msg::GS2U_BoneYardMopUpRet& end) { finishRun(end); }

const Handlers handlers{
    GS2U_buyDungeonFightCountResult, GS2U_DungeonBoneYardInfoRet,   GS2U_BoneYardBaseInfo,
    GS2U_BoneYardBaseUpdate_Batch,   GS2U_BoneYardBaseUpdate_Soul,  GS2U_BoneYardBaseUpdate_Exp,
    GS2U_BoneYardBaseUpdate_Escape,  GS2U_BoneYardBaseUpdate_Tower, GS2U_CreateDefTowerRet,
    GS2U_BoneYardCallBossRet,        GS2U_BoneYardResult,           GS2U_BoneYardMopUpRet,
    GS2U_dungeons_round_next};

}  // namespace
}  // namespace BoneYardManager

namespace DemonicHuntingManager = BoneYardManager;  // its name outside the layer
// The quoted names are how callers outside reach these functions, so they must stay even if the
// functions are renamed.
MODULE(
    "manager/DemonicHuntingManager", DemonicHuntingManager, knownAs("OnEnterBuildArea", stepOnto),
    knownAs("OnOutBUildArea", stepOff), knownAs("OnMonsterSelect", openTower))

}  // namespace layer
