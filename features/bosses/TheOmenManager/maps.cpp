/*
 * Keeps what the server tells about map bosses and the day's rewards, and leads the player into
 * those maps. Most GS2U_ handlers write a message into state or here and then raise the changed
 * event, upon which the hub's screens show the news. enterHunt starts the way in: two kinds of map
 * send a question first, and the handler of the answer looks that question up again before it
 * enters or offers a purchase. The rule at the end takes over once the map is entered; it uses the
 * target that enterHunt stored and asks for bosses that aren't known yet.
 */
#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/timer.h"
#include "features/bosses/HubPage.h"
#include "features/bosses/TheOmenManager.h"
#include "features/bosses/TheOmenManager/mine.h"
#include "features/dungeons/FBManager.h"
#include "features/dungeons/MapRule.h"
#include "features/guild/help/SOSManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/activities/WorldServer.h"
#include "shared/buying/FunctionGates.h"
#include "shared/notices/say.h"

// The maps of bosses that come back: who lives there, the rewards of a day, and the way in.
namespace TheOmenManager {
namespace {

struct State {
  std::map<int64_t, List<msg::OmenBoss>> bosses;  // by map
  std::map<int64_t, int64_t> taken;               // rewards of today, by kind
  // 0 until the server has told it; rewardsOn then keeps the number from the map's row.
  int64_t cursedMost = 0;                         // those that the cursed land gives, with the bought ones
  // The monster to walk to after entering; 0 means none.
  int64_t target = 0;
  // The last count told, against which a new one is compared so that only a rise is announced.
  std::map<int64_t, int64_t> collected;  // on the island, by grade
};
AccountState<State> state;
struct Here {
  int64_t exitTime = 0;  // until when the player may stay in the nest
  // Empty until news comes for this map, so that even a curse of 0 can be told from no news.
  std::optional<int64_t> curse = {};
};
MapState<Here> here;

bool isInside(int64_t kind) { return bossMap(FBManager::map().id).kind == kind; }

// Tells the host whether this map's bosses still give the player anything.
void tellRewards() {
  // The binding goes by position: it must name as many fields as the map has, in their order,
  // though only id and ai are used.
  const auto& [id, ai, type, fight, time, stage] = FBManager::map();
  // Here the host is told false without a look at the counts. In the cursed land it is told true
  // once no reward is left.
  if (ai == MapAi::mainLine) BattleManager::UpdateRewardState(false);
  else if (!isInside(Exorcism)) SOSManager::tellRewardState(id);
  else BattleManager::UpdateRewardState(rewardsOn(id).left() == 0);
}

void enterMap(int64_t mapId) {
  // A map without a kind (0) sends nothing.
  if (const int64_t kind = bossMap(mapId).kind)
    sendOnce(msg::U2GS_EnterDemonMap{kind, mapId}, answeredBy<msg::GS2U_RequestEnterMapResult>);
}

}  // namespace

// Bosses

Found<List<msg::OmenBoss>> bossesOn(int64_t mapId) {
  // Null means that nothing was told about this map; a map that is known may still have an empty
  // list.
  auto found = state->bosses.find(mapId);
  return found == state->bosses.end() ? nullptr : &found->second;
}
void askBosses(int64_t kind) { send(msg::U2GS_getDemonsMsg{kind}, answeredBy<msg::GS2U_sendDemonsMsg>); }

void GS2U_sendDemonsMsg(const msg::GS2U_sendDemonsMsg& list) {
  // Replaces the maps in the message and leaves the other known maps as they were.
  for (const auto& map : list.m_demon_list) state->bosses[map.m_mapDataID] = map.m_demon_list;
  // The first map tells the kind. An empty list has no map to go by, so the kind comes from the
  // request, or from a default one if none is found.
  const int64_t kind = list.m_demon_list.empty()
                           ? asked<msg::U2GS_getDemonsMsg>().value_or(msg::U2GS_getDemonsMsg()).m_type
                           : bossMap(list.m_demon_list[0].m_mapDataID).kind;
  state->taken[kind] = list.m_fatigue;
  if (kind == Exorcism) state->cursedMost = list.m_awardTimes;
  iochandler::onmsg(changed);
}
void GS2U_syncPantheonMapInfo(const msg::GS2U_syncPantheonMapInfo& news) {
  state->bosses[news.m_mapDataID] = news.m_demon_list;
  iochandler::onmsg(changed);
}

// The news names a boss but no map, so the lists of all known maps are searched. A dead time of 0
// marks the boss as alive.
static void turn(int64_t bossId, int64_t deadTime) {
  for (auto& [map, bosses] : state->bosses)
    for (msg::OmenBoss& boss : bosses)
      if (boss.m_bossID == bossId) boss.m_deadTime = deadTime;
  iochandler::onmsg(changed);
}
void GS2U_demonBossDead(const msg::GS2U_demonBossDead& news) { turn(news.m_boss_id, news.m_dead_time); }
void GS2U_demonBossLife(const msg::GS2U_demonBossLife& news) { turn(news.m_boss_id, 0); }

// Picks the source by the kind of map: another feature for the ruins, a fixed boss for the main
// line, and the stored lists for the rest.
std::optional<List<MapBoss>> GetCurMapBossList() {
  const int64_t mapId = FBManager::map().id;
  switch (FBManager::map().ai) {
    case MapAi::starrySkyRuins: {
      const Value bosses = callFeature("StarrySkyRuinsManager.CurMapBossList");
      if (bosses.empty()) return {};
      return bosses.as<List<MapBoss>>();
    }
    case MapAi::mainLine: {  // the one that a new player meets
      constexpr int64_t withBoss = 6, boss = 1305004;
      if (MapsettingData.Get(mapId).orEmpty().MapAi1_Type != withBoss) return {};
      // Level and reborTime stay 0, so this boss counts as alive.
      return List<MapBoss>{{boss}};
    }
  }
  auto bosses = bossesOn(mapId);
  if (!bosses) return {};
  return statesOf(mapId, *bosses);
}

void SetSelectMonster(int64_t monsterId) { state->target = monsterId; }
void TryMoveToTarget() {
  // The target isn't cleared by the move; it stays until SetSelectMonster sets another.
  if (state->target) LocalPlayer::SetLocalMoveTarget(state->target);
}

// Rewards

int64_t GetFatigueByType(int64_t kind) {
  // A kind that the server hasn't told counts as 0 taken.
  auto found = state->taken.find(kind);
  return found == state->taken.end() ? 0 : found->second;
}

// Pairs today's count with the limit. The limit starts as the first number of the row's TimePrize,
// or 0 without one, and some kinds then replace it.
Rewards rewardsOn(int64_t mapId) {
  const BossMap map = bossMap(mapId);
  const auto& usual = map.row.orEmpty().TimePrize;
  Rewards rewards{GetFatigueByType(map.kind), usual.empty() ? 0 : usual[0]};
  switch (map.kind) {
    case VIP: {
      const auto& most = ScriptCallHost::GetGlobalSetupTextParam2("DemonNest_Text");
      if (!most.empty() && !most[0].empty()) rewards.most = most[0][0];
      break;
    }
    case Exorcism:
      // With 3 in the row, 5 told by the server and 4 taken, the result holds 4 taken of 5.
      if (state->cursedMost) rewards.most = state->cursedMost;
      break;
    case GoldHouse:
    case WorldGoldHouse: rewards.most = ScriptCallHost::GetGlobalSetupParam("PantheonTimes"); break;
  }
  return rewards;
}

void GS2U_sendDemonsFatigue(const msg::GS2U_sendDemonsFatigue& list) {
  // The message is the whole list: a kind that it leaves out counts as 0 again.
  state->taken.clear();
  for (const auto& kind : list.m_fatigue_list) state->taken.emplace(kind.m_type, kind.m_fatigue);
  tellRewards();
  iochandler::onmsg(changed);
}
void GS2U_demonFatigueChanged(const msg::GS2U_demonFatigueChanged& news) {
  auto change = [&](int64_t kind) {
    // Only a kind that is already stored is changed; others aren't added here.
    if (auto found = state->taken.find(kind); found != state->taken.end()) found->second = news.m_fatigue;
  };
  change(news.m_type);
  if (news.m_type == Translate) change(Expedition);  // these count together
  if (news.m_type == GoldHouse) change(WorldGoldHouse);
  tellRewards();
  iochandler::onmsg(changed);
}

// More of them can be bought for the cursed land.
void buyRewards(const WayBack& way) {
  const auto& price =
      ScriptCallHost::GetGlobalSetupTextParam2("DemonLimit_Buy");  // VIP function, price ladder
  // Both the function and the price ladder are needed, so a shorter setting opens no panel.
  if (price.empty() || price[0].size() < 2) return;
  CommonNotice::OpenVipBuyCountAndVipPowerPanel(
      price[0][0], VariantDataSetInfo::info().ExorcismTheOmenBuyCount, price[0][1], {}, RequestBuyCMMapTimes,
      way.leave, way.back);
}
void RequestBuyCMMapTimes(int64_t times) {
  sendOnce(msg::U2GS_RequestBuyCMMapTimes{times}, awaiting<msg::GS2U_RequestBuyCMMapTimesRet>);
}
void GS2U_RequestBuyCMMapTimesRet(const msg::GS2U_RequestBuyCMMapTimesRet& reply) {
  if (refused(reply.m_errCode)) return;
  // The reply tells what remains, not the limit, so the limit is rebuilt from it: 3 taken and 4
  // remaining make 7.
  state->cursedMost = GetFatigueByType(Exorcism) + reply.m_remainTimes;
  say("Demon_BaseDesc31");
  iochandler::onmsg(changed);
}

// The way in. The cursed land and the nest are asked first: the answer leads in or offers to buy what is missing.

void enterHunt(int64_t mapId, int64_t bossId) {
  // Stored before any request goes out, because the rule for entered maps reads it after the
  // change of map.
  SetSelectMonster(bossId);
  switch (bossMap(mapId).kind) {
    case Exorcism: sendOnce(msg::U2GS_RequestMapCurse{mapId}, awaiting<msg::GS2U_RequestMapCurseRet>); break;
    case VIP: askExitTime(mapId); break;
    default: enterMap(mapId);
  }
}
void askExitTime(int64_t mapId) {
  sendOnce(msg::U2GS_getMapKickExitTime{mapId}, awaiting<msg::GS2U_sendMapKickExitTime>);
}

void GS2U_RequestMapCurseRet(const msg::GS2U_RequestMapCurseRet&) {
  const auto wish = asked<msg::U2GS_RequestMapCurse>();
  // The map is known from the request alone. If the hub was closed in the meantime, the answer is
  // dropped, so the player isn't pulled into a map.
  if (!wish || !TheOmenMainPanel.isOpen()) return;
  if (rewardsOn(wish->m_mapDataID).left()) enterMap(wish->m_mapDataID);
  else iochandler::onmsg(rewardsUsedUp);
}
void GS2U_BuyCMMapEnterTimeRet(const msg::GS2U_BuyCMMapEnterTimeRet& reply) {
  if (refused(reply.m_errCode)) return;
  say("Demon_Desc53");
  if (TheOmenMainPanel.isOpen()) enterMap(reply.m_mapDataID);
}
void GS2U_SyncMapCurse(const msg::GS2U_SyncMapCurse& news) {
  // News that arrives outside the cursed land is dropped.
  if (!isInside(Exorcism)) return;
  // Kept as well as shown, so that the rule below can open the panel on entering.
  here->curse = news.m_value;
  TheOmenCursePanel(news.m_value);
}

double nestExitTime() { return static_cast<double>(here->exitTime); }
// Does two jobs. News of the player's current map updates the time shown, asked for or not. Only
// an answer to a question about a nest map goes on: with the clock at 1200, an exit time of 1000
// opens BuyTimePanel, and 1500 enters the map unless the player is already in it.
void GS2U_sendMapKickExitTime(const msg::GS2U_sendMapKickExitTime& news) {
  const auto wish = asked<msg::U2GS_getMapKickExitTime>();
  const int64_t mapId = news.m_mapDataID;
  const bool isHere = FBManager::map().id == mapId;
  if (isHere) {
    here->exitTime = news.m_exitTime;
    iochandler::onmsg(changed);
  }
  if (!wish || wish->m_mapDataID != mapId || bossMap(mapId).kind != VIP) return;
  // From outside, the hub must still be open; inside the nest the player may buy time without it.
  if (!isHere && !TheOmenMainPanel.isOpen()) return;
  if (static_cast<double>(news.m_exitTime) < timer::time()) BuyTimePanel(mapId);
  else if (!isHere) enterMap(mapId);
}
KeepTime keepTime() {
  const auto& sold = ScriptCallHost::GetGlobalSetupTextParam2("DemonNest_Time");
  // The first entry needs three numbers: seconds, currency and amount. Without them the seconds
  // stay 0, which buyKeepTime takes as nothing for sale.
  if (sold.empty() || sold[0].size() < 3) return {};
  return {sold[0][0], {CurrencyType::asItem(sold[0][1]), sold[0][2]}};
}
void buyKeepTime(int64_t mapId) {
  const KeepTime offer = keepTime();
  if (!offer.seconds) return;
  // The lambda holds copies of the map and the offer, so it can run after this function has
  // returned.
  pay(offer.price, "", [=] {
    sendOnce(
        msg::U2GS_requireDemonKeepTime{mapId, offer.seconds}, awaiting<msg::GS2U_requireDemonKeepTimeResult>);
  });
}
void GS2U_requireDemonKeepTimeResult(const msg::GS2U_requireDemonKeepTimeResult& reply) {
  if (refused(reply.m_result)) return;
  say("Demon_Desc53");
  BuyTimePanel.Close();
  askExitTime(reply.m_mapDataID);  // which leads in
}

// What the island's players collect beside its bosses.
void GS2U_sendPantheonCollectInfo(const msg::GS2U_sendPantheonCollectInfo& news) {
  struct Grade {
    const char *most, *text;
  };
  static const std::map<int64_t, Grade> grades{
      {1, {"PantheonCollection1", "高级采集物采集成功，还可采集{0}次"}},
      {2, {"PantheonCollection2", "低级采集物采集成功，还可采集{0}次"}}};
  const int64_t ai = FBManager::map().ai;
  const bool sees = (ai == MapAi::goldHouseBoss || ai == MapAi::pantheonIsland) &&
                    !TheOmenMainPanel.isOpen() && !WorldServerManager::panel.isOpen();
  for (const auto& grade : news.m_collect_list) {
    auto its = grades.find(grade.m_level);
    if (its == grades.end()) continue;
    // The new count is stored even when no text is shown, so the next comparison starts from the
    // right number. If it goes from 2 to 3 and the setting is 10, the text says 7.
    const int64_t before = std::exchange(state->collected[grade.m_level], grade.m_collectTimes);
    if (sees && grade.m_collectTimes > before)
      say(its->second.text, ScriptCallHost::GetGlobalSetupParam(its->second.most) - grade.m_collectTimes);
  }
}

// In the map

void OpenBossStatePanel() {
  // The host learns the reward state before the panel opens.
  tellRewards();
  TheOmenBossStatePanel();
}
static const MapRule rule{
    {.ais =
         {MapAi::demonBoss, MapAi::worldServerBoss, MapAi::exorcismBoss, MapAi::goldHouseBoss,
          MapAi::pantheonIsland},
     .entered = [](int64_t mapId) {
       TryMoveToTarget();
       const int64_t kind = bossMap(mapId).kind;
       // Asks only when nothing is known about the map and it has a kind; later news updates the
       // stored lists.
       if (!bossesOn(mapId) && kind) askBosses(kind);
       OpenBossStatePanel();
       if (kind == VIP) ProtectTimePanel();
       if (here->curse) TheOmenCursePanel(*here->curse);  // it came while the map was loading
     }}};

}  // namespace TheOmenManager
