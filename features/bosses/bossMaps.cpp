#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/ruins/StarrySkyRuinsManager.h"
#include "host/Setup.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

// Maps whose bosses come back: the state of each boss, the rewards of a day, and entering.
namespace BossHuntManager {
namespace {

constexpr ServerValue boughtToday{valueOfToday, 69};

struct State {
  std::map<int64_t, List<msg::OmenBoss>> bosses;  // by map
  std::map<int64_t, int64_t> taken;               // rewards of today, by kind
  int64_t cursedMost = 0;  // how many rewards the cursed land gives today, bought ones included; 0: as usual
  int64_t exitTime = 0;    // until when the player may stay on the map of the nest that was asked about last
  int64_t target = 0;      // the monster that the player's figure walks to
  std::map<int64_t, int64_t> collected;  // how often the player has collected on the island today, by grade
};
AccountState<State> state;

struct Here {
  int64_t exitTime = 0;  // until when the player may stay, if this map is in the nest
  std::optional<int64_t> curse = {};
};
MapState<Here> here;

bool isInside(int64_t kind) { return bossMap(DungeonManager::map().id).kind == kind; }

// Tells the host whether the bosses of this map still reward the player.
void tellRewards() {
  const int64_t id = DungeonManager::map().id;
  if (DungeonManager::map().ai == MapAi::storyMap) SOSManager::tellRewardsUsedUp(false);
  else if (isInside(CursedLand)) SOSManager::tellRewardsUsedUp(rewardsOn(id).left() == 0);
  else SOSManager::tellRewardState(id);
}

void requestEntry(int64_t mapId) { send(msg::U2GS_EnterDemonMap{bossMap(mapId).kind, mapId}); }

// Before the player enters the cursed land or the nest, the server is asked how it stands. Its answer leads
// in, or offers to buy what is missing.
void enterCursed(int64_t mapId, const WayBack& way) {
  auto goOn = [mapId, way] {
    if (!BossHuntMainPanel.isOpen()) return;  // the player has left the screen
    if (!rewardsOn(mapId).left()) return eventHub::emit(rewardsUsedUp);
    auto price = [mapId] { return ticketOfCursedLand(mapId).money.count; };
    enterFor(ticketOfCursedLand(mapId), unlessChanged(price, [mapId] { requestEntry(mapId); }), way);
  };
  send(msg::U2GS_RequestMapCurse{mapId}, {.then = goOn});
}
bool isTimeLeft() { return double(state->exitTime) >= timer::time(); }
void askExitTime(int64_t mapId, After after = {}) {
  send(msg::U2GS_getMapKickExitTime{mapId}, std::move(after));
}
void enterNest(int64_t mapId) {
  auto goOn = [mapId] {
    if (DungeonManager::map().id == mapId || !BossHuntMainPanel.isOpen()) return;
    if (isTimeLeft()) requestEntry(mapId);
    else BuyNestTimePanel.Open(mapId);
  };
  askExitTime(mapId, {.then = goOn});
}

// The maps of this server and those across servers share one count.
void setRewardsTaken(int64_t kind, int64_t count) {
  const int64_t together = kind == DemonMaps         ? DemonMapsAcross
                           : kind == PantheonIslands ? PantheonIslandsAcross
                                                     : kind;
  for (int64_t eachKind : {kind, together})
    if (auto found = lookUp(state->taken, eachKind)) *found = count;
  tellRewards();
  eventHub::emit(changed);
}

// Bosses

void GS2U_sendDemonsMsg(const msg::GS2U_sendDemonsMsg& reply) {
  for (const auto& map : reply.m_demon_list) state->bosses[map.m_mapDataID] = map.m_demon_list;
  const int64_t kind = reply.m_demon_list.empty()
                           ? asked<msg::U2GS_getDemonsMsg>().value_or(msg::U2GS_getDemonsMsg()).m_type
                           : bossMap(reply.m_demon_list[0].m_mapDataID).kind;
  if (kind == CursedLand) state->cursedMost = reply.m_awardTimes;
  state->taken.try_emplace(kind);
  setRewardsTaken(kind, reply.m_fatigue);
}
void GS2U_syncPantheonMapInfo(const msg::GS2U_syncPantheonMapInfo& news) {
  state->bosses[news.m_mapDataID] = news.m_demon_list;
  eventHub::emit(changed);
}
void setDeadTime(int64_t bossId, int64_t time) {
  for (auto& [map, bosses] : state->bosses)
    for (msg::OmenBoss& boss : bosses)
      if (boss.m_bossID == bossId) boss.m_deadTime = time;
  eventHub::emit(changed);
}
void GS2U_demonBossDead(const msg::GS2U_demonBossDead& news) {
  setDeadTime(news.m_boss_id, news.m_dead_time);
}
void GS2U_demonBossLife(const msg::GS2U_demonBossLife& news) { setDeadTime(news.m_boss_id, 0); }

// Rewards

void GS2U_sendDemonsFatigue(const msg::GS2U_sendDemonsFatigue& all) {
  state->taken.clear();
  for (const auto& kind : all.m_fatigue_list) state->taken.emplace(kind.m_type, kind.m_fatigue);
  tellRewards();
  eventHub::emit(changed);
}
void GS2U_demonFatigueChanged(const msg::GS2U_demonFatigueChanged& news) {
  setRewardsTaken(news.m_type, news.m_fatigue);
}
void GS2U_RequestBuyCMMapTimesRet(const msg::GS2U_RequestBuyCMMapTimesRet& reply) {
  if (!succeeded(reply.m_errCode, "Demon_BaseDesc31")) return;
  state->cursedMost = rewardsTaken(CursedLand) + reply.m_remainTimes;
  eventHub::emit(changed);
}

// The way in

void GS2U_BuyCMMapEnterTimeRet(const msg::GS2U_BuyCMMapEnterTimeRet& reply) {
  if (succeeded(reply.m_errCode, "Demon_Desc53") && BossHuntMainPanel.isOpen())
    requestEntry(reply.m_mapDataID);
}
void GS2U_SyncMapCurse(const msg::GS2U_SyncMapCurse& news) {
  if (!isInside(CursedLand)) return;
  here->curse = news.m_value;
  BossHuntCursePanel.Open(news.m_value);
}
void GS2U_sendMapKickExitTime(const msg::GS2U_sendMapKickExitTime& news) {
  const int64_t mapId = news.m_mapDataID;
  const bool isHere = DungeonManager::map().id == mapId;
  state->exitTime = news.m_exitTime;
  if (isHere) {
    here->exitTime = news.m_exitTime;
    eventHub::emit(changed);
  }
  // Otherwise enterNest has asked, and goes on by itself.
  const bool isNews = isHere || !asked<msg::U2GS_getMapKickExitTime>();
  if (isNews && bossMap(mapId).kind == DemonNest && !isTimeLeft()) BuyNestTimePanel.Open(mapId);
}
void GS2U_requireDemonKeepTimeResult(const msg::GS2U_requireDemonKeepTimeResult& reply) {
  if (!succeeded(reply.m_result, "Demon_Desc53")) return;
  BuyNestTimePanel.Close();
  enterNest(reply.m_mapDataID);
}

// On the islands players also collect things of two grades. Each time they read how often they still may.
void GS2U_sendPantheonCollectInfo(const msg::GS2U_sendPantheonCollectInfo& news) {
  constexpr struct {
    const char *most, *text;
  } grades[] = {
      {"PantheonCollection1", "高级采集物采集成功，还可采集{0}次"},
      {"PantheonCollection2", "低级采集物采集成功，还可采集{0}次"}};
  const bool sees = (isInside(PantheonIslands) || isInside(PantheonIslandsAcross)) &&
                    !BossHuntMainPanel.isOpen() && !WorldServerManager::panel.isOpen();
  for (const auto& [grade, times] : news.m_collect_list) {
    if (grade < 1 || grade > std::ssize(grades)) continue;
    const auto& [most, text] = grades[grade - 1];
    if (sees && times > state->collected[grade]) say(text, ScriptCallHost::GetGlobalSetupParam(most) - times);
    state->collected[grade] = times;
  }
}

const Handlers handlers{
    GS2U_sendDemonsMsg,           GS2U_syncPantheonMapInfo,        GS2U_demonBossDead,
    GS2U_demonBossLife,           GS2U_sendDemonsFatigue,          GS2U_demonFatigueChanged,
    GS2U_RequestBuyCMMapTimesRet, GS2U_BuyCMMapEnterTimeRet,       GS2U_SyncMapCurse,
    GS2U_sendMapKickExitTime,     GS2U_requireDemonKeepTimeResult, GS2U_sendPantheonCollectInfo};

void showBosses() {
  tellRewards();
  BossHuntStatePanel.Open();
}
constexpr int64_t withBoss = 6;  // the MapAi1_Type of the story's map on which new players meet a boss
const MapRule rule{
    {.ais =
         {MapAi::demonBoss, MapAi::sharedDemonBoss, MapAi::cursedLands, MapAi::ownPantheonIsland,
          MapAi::sharedPantheonIsland},
     .entered = [](int64_t mapId) {
       goToTarget();
       const int64_t kind = bossMap(mapId).kind;
       if (kind) askBosses(kind);  // players who come to help haven't opened the hub, which asks for them
       showBosses();
       if (kind == DemonNest) {
         askExitTime(mapId);
         NestTimePanel.Open();
       }
       if (here->curse) BossHuntCursePanel.Open(*here->curse);  // it came while the map was loading
     }}};
const MapRule firstBoss{
    {.ais = {MapAi::storyMap}, .kind = withBoss, .entered = [](int64_t) { showBosses(); }}};

}  // namespace

LookupResult<List<msg::OmenBoss>> bossesOn(int64_t mapId) { return lookUp(state->bosses, mapId); }
void askBosses(int64_t kind) { send(msg::U2GS_getDemonsMsg{kind}); }

std::optional<List<MapBoss>> bossesHere() {
  const int64_t mapId = DungeonManager::map().id;
  switch (DungeonManager::map().ai) {
    case MapAi::starrySkyRuins: return StarrySkyRuinsManager::bossesHere();
    case MapAi::storyMap: {  // the boss that new players meet in the story
      constexpr int64_t boss = 1305004;
      if (MapsettingData.Get(mapId).orEmpty().MapAi1_Type != withBoss) return {};
      return List<MapBoss>{{boss}};
    }
  }
  auto bosses = bossesOn(mapId);
  if (!bosses) return {};
  return statesOf(mapId, *bosses);
}

void setTarget(int64_t monsterId) { state->target = monsterId; }
void goToTarget() {
  if (state->target) LocalPlayer::SetLocalMoveTarget(state->target);
}

int64_t rewardsTaken(int64_t kind) { return valueAt(state->taken, kind); }
Rewards rewardsOn(int64_t mapId) {
  const BossMap map = bossMap(mapId);
  const auto& usual = map.row.orEmpty().TimePrize;
  Rewards rewards{rewardsTaken(map.kind), usual.empty() ? 0 : usual[0]};
  switch (map.kind) {
    case DemonNest: {
      const auto& most = ScriptCallHost::GetGlobalSetupTextParam2("DemonNest_Text");
      if (!most.empty() && !most[0].empty()) rewards.most = most[0][0];
      break;
    }
    case CursedLand:
      if (state->cursedMost) rewards.most = state->cursedMost;
      break;
    case PantheonIslands:
    case PantheonIslandsAcross: rewards.most = ScriptCallHost::GetGlobalSetupParam("PantheonTimes"); break;
  }
  return rewards;
}

// The VIP function that tells how many further rewards a player may buy, and the id of their list of prices.
static const List<List<int64_t>>& rewardOffer() {
  return ScriptCallHost::GetGlobalSetupTextParam2("DemonLimit_Buy");
}
bool sellsRewards() { return !rewardOffer().empty() && rewardOffer()[0].size() > 1; }
void buyRewards(const WayBack& way) {
  if (!sellsRewards()) return say("KSSY_Text2");
  const auto [vipFunction, prices] = columns<2>(rewardOffer()[0]);
  CommonNotice::openBuyCountOrVip(vipFunction, boughtToday, prices, {}, buyCursedLandRewards, way);
}
void buyCursedLandRewards(int64_t times) {
  send(msg::U2GS_RequestBuyCMMapTimes{times}, until([] { return boughtToday(); }));
}

void hunt(int64_t mapId, int64_t bossId) {
  setTarget(bossId);
  requestEntry(mapId);
}
void huntFromHub(int64_t mapId, int64_t bossId, const WayBack& way) {
  setTarget(bossId);
  switch (bossMap(mapId).kind) {
    case CursedLand: enterCursed(mapId, way); break;
    case DemonNest: enterNest(mapId); break;
    default: requestEntry(mapId);
  }
}

Ticket ticketOfCursedLand(int64_t mapId) {
  enum Kind { item = 1, money };
  const int64_t entry = ServerValueManager::info().cursedLandEntriesToday + 1;
  int64_t factor = 1;
  for (const auto& [lastEntry, rowFactor] :
       rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("DemonLConsCorr"))) {
    factor = rowFactor;
    if (entry <= lastEntry) break;
  }
  Ticket ticket;
  for (const auto& [kind, id, usual] : rowsOf<3>(DemonLimitData.Get(mapId).orEmpty().Consume)) {
    const int64_t count = math::product(usual, factor);
    if (kind == item) ticket.item = {id, count};
    if (kind == money) ticket.money = {CurrencyType::asItem(id), count};
  }
  return ticket;
}
int64_t curse() { return here->curse.value_or(0); }
void enterFor(const Ticket& ticket, Callback<> enter, const WayBack& way) {
  const auto& [item, money] = ticket;
  if (ticket.asksMoney()) pay(money, "TIPBUYG", enter, way);
  else if (hasAllOrShows({item}, "TIPBUYG", way)) enter();
}

double nestExitTime() { return double(here->exitTime); }
NestTime nestTime() {
  const auto& offer = ScriptCallHost::GetGlobalSetupTextParam2("DemonNest_Time");
  if (offer.empty() || offer[0].size() < 3) return {};
  return {offer[0][0], {offer[0][1], offer[0][2]}};
}
void buyNestTime(int64_t mapId, const WayBack& way) {
  const NestTime offer = nestTime();
  if (!offer.seconds) return;
  auto buy = [mapId, seconds = offer.seconds] { send(msg::U2GS_requireDemonKeepTime{mapId, seconds}); };
  pay(offer.price, "", buy, way);
}

namespace byName {
static Value GetCurMapBossList() {  // a list for each boss: its id, when it comes back, and its level
  const auto bosses = BossHuntManager::bossesHere();
  if (!bosses) return {};
  Value::Values all;
  for (const auto& [id, level, returns] : *bosses) all.push_back(Value::Values{id, returns, level});
  return all;
}
}  // namespace byName
}  // namespace BossHuntManager

namespace TheOmenManager = BossHuntManager;  // its name outside the layer
MODULE("manager/TheOmenManager", TheOmenManager, byName::GetCurMapBossList)

}  // namespace layer
