#include <algorithm>

#include <cmath>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "features/assistant/jobs/Reviving.h"
#include "features/assistant/jobs/bossTargets.h"
#include "features/bosses/bossEntries.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/SceneObjects.h"
#include "host/Walking.h"
#include "shared/activities/WorldServer.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {

using namespace JobRunner;
using namespace BossHuntManager;
using AssistantManager::generalSetting;

// Hunts bosses that come back after their death. Only a few of them give rewards on a day. There are five
// such jobs, which differ in their maps, and in what further rewards cost.
namespace {

enum Job : int64_t { ownDemonHunt = 5, demonHunt, cursedHunt, ownIslandHunt, islandHunt };
enum Step : int64_t {
  prepares = 1,
  awaitsCard,
  chooses,
  travels,
  fights,
  picksUp,
  leavesMap,
  ends,
  isCursed
};
enum Options : int64_t {
  leavesWithoutBoss = 10,
  usesDemonCard,
  huntsWithPass,
  usesIslandCard,
  paysLand = 25,
  paysLittle
};

struct Hunt {
  int64_t job = 0;
  BossHuntKind own = DemonMaps, across = {};  // kinds of maps; 0: none across servers
  int64_t cards = 0;                          // the option that uses them
  bool staysOnMap = false;                    // the player waits on the map for the next boss
};
constexpr Hunt allHunts[] = {
    {ownDemonHunt, DemonMaps, {}, usesDemonCard},
    {demonHunt, DemonMaps, DemonMapsAcross, usesDemonCard},
    {ownIslandHunt, PantheonIslands, {}, usesIslandCard},
    {islandHunt, PantheonIslands, PantheonIslandsAcross, usesIslandCard},
    {cursedHunt, CursedLand, {}, 0, true},
};
const Hunt& huntOf(int64_t job) { return *std::ranges::find(allHunts, job, &Hunt::job); }

struct State {
  Target target;
  List<int64_t> knownKinds;  // kinds of maps whose bosses the server has told
  int64_t withCard = 0;      // how many rewards were left right after the last card
  bool isCardNew = false;    // a card has just been used
};
AccountState<State> state;

// The answer doesn't name the kind of maps that it is about: the request does.
void GS2U_sendDemonsMsg(const msg::GS2U_sendDemonsMsg&) {
  if (const auto request = asked<msg::U2GS_getDemonsMsg>()) state->knownKinds.push_back(request->m_type);
}
const Handlers handlers{GS2U_sendDemonsMsg};
bool isToldOrAsks(const Hunt& hunt) {
  for (int64_t kind : {hunt.own, hunt.across})
    if (kind && !contains(state->knownKinds, kind)) {
      JobRunner::ask(askBosses, kind);
      return false;
    }
  return true;
}

bool isAlive(const Target& boss) {
  const auto bosses = bossesOn(boss.mapId);
  return bosses && std::ranges::any_of(*bosses, [&](const msg::OmenBoss& known) {
           return known.m_bossID == boss.id && !known.m_deadTime;
         });
}
int64_t diedAt(const Target& boss) {
  const auto bosses = bossesOn(boss.mapId);
  if (bosses)
    for (const msg::OmenBoss& known : *bosses)
      if (known.m_bossID == boss.id) return known.m_deadTime;
  return -1;
}

int64_t cardOf(int64_t job) {
  const Job cardJob = huntOf(job).own == DemonMaps ? ownDemonHunt : ownIslandHunt;
  return HelperTrusteeshipNewData.Get(cardJob).orEmpty().NumberItem;
}
bool hasCard(const Hunt& hunt) {
  return hunt.cards && settingIsOn(hunt.cards) && cardOf(hunt.job) &&
         AssistantManager::usableCount(cardOf(hunt.job)) > 0;
}
bool hasPass(const Hunt& hunt) {
  constexpr int64_t pass = 1105200;
  return hunt.own == DemonMaps && settingIsOn(huntsWithPass) && ItemBags::countOf(pass) > 0;
}
int64_t rewardsLeft(const List<Target>& bosses) {
  return bosses.empty() ? 0 : rewardsOn(bosses[0].mapId).left();
}
bool hasRewards(const List<Target>& bosses) { return rewardsLeft(bosses) > 0; }
const Target* bossToFight(int64_t job, const List<Target>& bosses) {  // the first one that lives
  for (const Target& boss : bosses)
    if (isAlive(boss) && !gaveUp(job, boss.id)) return &boss;
  return nullptr;
}
// In the cursed land the player always waits, and so do the jobs further down the assistant's list.
bool waitsForBoss(const Hunt& hunt) {
  return hunt.staysOnMap || !generalSetting(AssistantManager::leavesDeadBosses).isOn() ||
         !settingIsOn(leavesWithoutBoss);
}

DayState<bool> toldOfPrice;  // the player reads only once a day that they can't pay
bool canPayLandOrSays(int64_t mapId) {
  constexpr int64_t little = 200;
  const auto [item, money] = ticketOfCursedLand(mapId);
  if ((!item.count && !money.count) || (item.item && item.enough())) return true;
  if (!money.item || !settingIsOn(paysLand)) return false;
  if (PlayerInfo::checkCurrencyEnough(money.item, money.count))
    return !settingIsOn(paysLittle) || money.count < little;
  if (!std::exchange(*toldOfPrice, true)) say("AutoExport1248");
  return false;
}

// Players who are cursed too much have to leave the cursed land.
bool isTooCursed() {
  const auto& most = DemonLimitData.Get(DungeonManager::map().id).orEmpty().CurseBase;
  return !most.empty() && curse() >= most[0];
}

template <int64_t id>
AssistantJob::Answer able() {
  const Hunt& hunt = huntOf(id);
  const List<Target> all = gaveUp(id) ? List<Target>() : wantedTargets(id);
  if (all.empty()) return AssistantJob::no;
  if (!isToldOrAsks(hunt)) return AssistantJob::later;
  if (!waitsForBoss(hunt) && !bossToFight(id, all)) return AssistantJob::no;  // a card would be wasted
  if (!hunt.staysOnMap)
    return hasRewards(all) || hasCard(hunt) || hasPass(hunt) ? AssistantJob::yes : AssistantJob::no;
  const bool isThereOne = std::ranges::any_of(
      all, [](const Target& boss) { return boss.mapId == DungeonManager::map().id || isAlive(boss); });
  return hasRewards(all) && isThereOne && canPayLandOrSays(all[0].mapId) ? AssistantJob::yes
                                                                         : AssistantJob::no;
}

// Whether to use a card for more rewards now: on the islands once none is left, for demons before each
// fight. But no further one is used before the last one has brought a reward: the way to the boss may
// have been refused.
bool takesCard(const Hunt& hunt) {
  const int64_t left = rewardsLeft(wantedTargets());
  const bool mayTake = hunt.own == DemonMaps ? !left || left < state->withCard || !state->withCard : !left;
  return mayTake && hasCard(hunt) && bossToFight(hunt.job, wantedTargets());
}
int64_t prepare(const Hunt& hunt) {
  if (!takesCard(hunt)) {
    rest(2);
    return chooses;
  }
  AssistantManager::useItem(cardOf(hunt.job), 1, [&hunt](bool used) {
    if (job() != hunt.job) return;
    setStep(hunt.job, chooses);
    rest(2);
    if (!used) return;
    state->isCardNew = true;
    askBosses(hunt.own);  // tells how many rewards the card has given
    await(msg::GS2U_sendDemonsMsg::id);
  });
  return awaitsCard;
}

int64_t choose(const Hunt& hunt) {
  const List<Target> all = wantedTargets(hunt.job);
  if (std::exchange(state->isCardNew, false)) state->withCard = rewardsLeft(all);
  if (!hasRewards(all) && !hasPass(hunt)) return ends;
  setHuntedBoss(0);
  const Target* next = bossToFight(hunt.job, all);
  if (!next) {
    if (!waitsForBoss(hunt)) return ends;
    // All are dead: goes to the one that died first, as it comes back first.
    for (const Target& boss : all) {
      const bool isHere = !hunt.staysOnMap || boss.mapId == DungeonManager::map().id;
      if (isHere && diedAt(boss) >= 0 && !gaveUp(hunt.job, boss.id) &&
          (!next || diedAt(boss) < diedAt(*next)))
        next = &boss;
    }
  }
  if (!next || (hunt.staysOnMap && !isOnMap(next->mapId) && !canPayLandOrSays(next->mapId))) return ends;
  state->target = *next;
  setHuntedBoss(next->id);
  return travels;
}

int64_t travel(const Hunt& hunt) {
  const Target& boss = state->target;
  if (gaveUp(hunt.job)) return ends;
  if (gaveUp(hunt.job, boss.id)) return leavesMap;
  if (!isOnMap(boss.mapId)) {
    if (!leave()) return travels;
    // The entry may just have been paid, and too little be left for another one.
    if (beginTry() && (!hunt.staysOnMap || canPayLandOrSays(boss.mapId)))
      BossHuntManager::hunt(boss.mapId, boss.id);
    return onceThere(false, travels);
  }
  LocalPlayer::SetLocalMoveTarget(boss.id);
  if (isAlive(boss)) return fights;
  const bool waits = waitsForBoss(hunt) && !bossToFight(hunt.job, wantedTargets(hunt.job));
  return waits ? int64_t{travels} : int64_t{chooses};
}

int64_t fight(const Hunt& hunt) {
  const Target& boss = state->target;
  if (!isOnMap(boss.mapId)) return prepares;
  if (gaveUp(hunt.job)) return ends;
  if (gaveUp(hunt.job, boss.id)) return leavesMap;
  if (liesDead()) {
    const bool pays = settingIsOn(revivesOnTheSpot);
    // In the cursed land the host itself pays for a revival.
    if (!hunt.staysOnMap || !pays || !canPayRevival()) revive(pays);
    return fights;
  }
  if (isAlive(boss)) return fights;
  askBosses(hunt.own);
  rest(10);  // time to pick up what the boss has dropped
  return picksUp;
}

// True while something lies there for the player. The host picks it up once they are near.
bool walkToDrop() {
  constexpr double near = 15;
  for (const auto& drop : GameSceneManager::dropItems()) {
    if (drop.playerId && drop.playerId != PlayerInfo::me().id) continue;
    const auto here = LocalPlayer::place();
    if (std::hypot(drop.place.x - here.x, drop.place.z - here.z) >= near) LocalPlayer::MoveTo(drop.place);
    return true;
  }
  return false;
}

template <int64_t id>
int64_t play(int64_t at) {
  const Hunt& hunt = huntOf(id);
  if (at != picksUp && mustGiveWay()) return AssistantJob::gaveWay;
  if (hunt.staysOnMap && isTooCursed()) at = isCursed;
  if (at > fights && liesDead()) revive(false);  // some servers let no dead player leave
  switch (at) {
    case prepares: return prepare(hunt);
    case awaitsCard: return onceThere(false, chooses);
    case chooses: return rested() ? choose(hunt) : at;
    case travels: return travel(hunt);
    case fights: return fight(hunt);
    case picksUp:
      if (!rested()) return at;
      return walkToDrop() ? onceThere(false, leavesMap) : int64_t{leavesMap};
    case leavesMap:
      if ((!hunt.staysOnMap || !isChosen()) && !leave()) return at;
      return isChosen() ? int64_t{prepares} : int64_t{AssistantJob::done};
    case isCursed:
      if (!leave()) return at;
      return able<id>() == AssistantJob::yes ? int64_t{prepares} : int64_t{AssistantJob::nothingNow};
    default: return leave() ? int64_t{AssistantJob::nothingNow} : int64_t{ends};
  }
}
void attack() {
  if (step() == fights && isOnMap(state->target.mapId)) LocalPlayer::SetLocalMoveTarget(state->target.id);
}
void keepAiming() {
  if (step() == fights && isOnMap(state->target.mapId)) aimAt(state->target.id);
}
template <int64_t id>
AssistantJob::Answer done() {
  if (!isToldOrAsks(huntOf(id))) return AssistantJob::later;
  const auto all = AssistantJob::find(id)->definition.targets();
  return all.empty() || rewardsOn(all[0].mapId).left() > 0 ? AssistantJob::no : AssistantJob::yes;
}

void forget() { state->knownKinds.clear(); }
bool isUncursed() { return step() != isCursed && !isTooCursed(); }

template <int64_t id>
AssistantJob::Definition definitionOf(int64_t mapAi, List<Target> (*targets)(), bool (*offered)() = nullptr) {
  constexpr int64_t cursedDungeons = 11;  // the kind of dungeon that a promotion may double
  return {
      .id = id,
      .offered = offered,
      .able = able<id>,
      .step = play<id>,
      .eachMinute = keepAiming,
      .resumes = {.mapAi = mapAi, .step = leavesMap, .waits = id == cursedHunt},
      .done = done<id>,
      .asksAnew = forget,
      .targets = targets,
      .doubled = id == cursedHunt ? cursedDungeons : 0,
      .died = attack,
      .fightsAt = fights,
      .revives = id == cursedHunt ? isUncursed : nullptr,
      .forget = forget};
}
bool isServerAlone() { return !WorldServerManager::isOpenWorldServer(); }
const AssistantJob jobs[]{
    AssistantJob{definitionOf<ownDemonHunt>(MapAi::demonBoss, ownDemons, isServerAlone)},
    AssistantJob{
        definitionOf<demonHunt>(MapAi::sharedDemonBoss, allDemons, WorldServerManager::isOpenWorldServer)},
    AssistantJob{definitionOf<cursedHunt>(MapAi::cursedLands, cursedBosses)},
    AssistantJob{definitionOf<ownIslandHunt>(MapAi::ownPantheonIsland, ownIslands, isServerAlone)},
    AssistantJob{definitionOf<islandHunt>(
        MapAi::sharedPantheonIsland, allIslands, WorldServerManager::isOpenWorldServer)},
};

}  // namespace
}  // namespace layer
