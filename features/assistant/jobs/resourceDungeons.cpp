#include <algorithm>
#include <set>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace JobRunner;
using namespace DungeonHubManager;

// The resource dungeons: one run after the other, each in the hardest dungeon of its tab that the player has
// cleared before.
namespace {

constexpr int64_t id = 22;
enum Step : int64_t { chooses = 1, pays, awaitsCard, enters, arrives, fights, leavesSoon };
constexpr int64_t beginsForBuyable = 33;  // an option

struct State {
  int64_t tab = 0;                            // that is played; 0: none, or it isn't known
  std::set<int64_t> refusedRun, refusedCard;  // tabs for which the server has refused a run, or a card
};
AccountState<State> state;
MapState<bool> isOver;  // the run on this map; also known after a lost connection

int64_t cardOf(int64_t tab) {
  constexpr int64_t items[] = {1105001, 1105002, 1105003, 1105007, 1105008, 1105009};
  return tab >= pet && tab <= dragon ? items[tab - 1] : 0;
}
int64_t dungeonOf(int64_t tab) {  // 0: none
  int64_t hardest = 0;
  for (const auto& dungeon : dungeonsOf(tab))
    if (dungeon.m_star > 0 && !hasLost(dungeon.m_dungeonID)) hardest = std::max(hardest, dungeon.m_dungeonID);
  return hardest;
}

// Whether the options of the tab allow to buy runs. If the job has no such option, the one to begin for runs
// that can be bought stands for it.
bool buysRuns() {
  const bool isOffered = std::ranges::any_of(
      AssistantManager::options(id),
      [](const AssistantManager::Option& option) { return option.id == furtherRuns; });
  return settingIsOn(isOffered ? int64_t{furtherRuns} : beginsForBuyable);
}
bool mayBuyRun(int64_t tab) {
  if (!buysRuns()) return false;
  const Cost price = nextRunPrice(tab);
  return !state->refusedRun.contains(tab) && runsForSale(tab) > 0 && price.item &&
         PlayerInfo::checkCurrencyEnough(price.item, price.count);
}
bool hasCard(int64_t tab) {
  return settingIsOn(cards) && !state->refusedCard.contains(tab) &&
         AssistantManager::usableCount(cardOf(tab)) > 0;
}
bool canPlay(int64_t tab, bool begins) {
  setTab(tab);
  return isOpenToday(tab) && dungeonOf(tab) &&
         (countsOf(tab).left() > 0 || hasCard(tab) ||
          ((!begins || settingIsOn(beginsForBuyable)) && mayBuyRun(tab)));
}
int64_t nextTab(bool begins = false) {  // 0: none
  for (const Target& target : wantedTargets(id))
    if (canPlay(target.id, begins)) return target.id;
  return 0;
}

void askDungeons() { send(msg::U2GS_ActiveExtendDungeonInfo{}, quietly); }
const Needed<msg::GS2U_ActiveExtendDungeonInfo> info{askDungeons};

AssistantJob::Answer able() {
  if (!info.isTold()) return info.ask();
  return nextTab(true) ? AssistantJob::yes : AssistantJob::no;
}

int64_t pay() {
  const int64_t tab = state->tab;
  if (countsOf(tab).left() > 0) return enters;
  if (mayBuyRun(tab)) {
    if (send(msg::U2GS_buyDungeonFightCount{dungeonOf(tab), 1}))
      await(msg::GS2U_buyDungeonFightCountResult::id);
    return chooses;
  }
  if (!hasCard(tab)) return chooses;
  AssistantManager::useItem(cardOf(tab), 1, [tab](bool used) {
    if (!used) state->refusedCard.insert(tab);
    if (job() != id) return;
    setStep(id, chooses);
    if (!used) return;
    askDungeons();
    await(msg::GS2U_ActiveExtendDungeonInfo::id);
  });
  return awaitsCard;
}

int64_t play(int64_t at) {
  switch (at) {
    case chooses:
      state->tab = wasUnderWay() ? 0 : nextTab();
      if (state->tab) return pays;
      return wasUnderWay() ? int64_t{AssistantJob::done} : int64_t{AssistantJob::nothingNow};
    case pays: return pay();
    case awaitsCard: return onceThere(false, enters);
    case enters: {
      const int64_t dungeon = dungeonOf(state->tab);
      if (!dungeon) return chooses;
      if (!leave()) return at;
      enterDungeon(dungeon);
      return arrives;
    }
    case arrives: {
      const bool isThere = !inCity() && isOnMap(DungeonManager::map().id);
      if (isThere) drinkPotion();
      return onceThere(isThere, fights);
    }
    case fights:
      if (inCity()) return chooses;
      return *isOver ? int64_t{leavesSoon} : at;
    default:
      if (!rested()) return at;
      CommonNotice::closeBattleResult();  // closed by the player, it would open the hub
      if (!leave()) return at;
      return mustGiveWay() ? int64_t{AssistantJob::gaveWay} : int64_t{chooses};
  }
}

// If the player was in a dungeon before the job began, its tab isn't known: then the options of the
// first one count.
void eachMinute() {
  if (DungeonManager::map().ai != MapAi::resourceDungeon) return;
  const auto tabs = wantedTargets(id);
  setTab(state->tab || tabs.empty() ? state->tab : tabs[0].id);
  drinkPotion();
}

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  if (reply.m_result && job() == id && dungeonOfPurchase(reply) == dungeonOf(state->tab))
    state->refusedRun.insert(state->tab);
}
void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result) {
  *isOver = true;
  if (job() != id) return;
  if (!result.m_cur_star) rememberLostDungeon(result.m_dungeonID);
  askDungeons();
  rest(5);
  setStep(id, leavesSoon);
}
const Handlers handlers{GS2U_buyDungeonFightCountResult, GS2U_ActiveExtendDungeonFightResult};

List<Target> tabs() {
  List<Target> all;
  for (int64_t tab = pet; tab <= dragon; ++tab)
    if (const auto entry = DungeonHubManager::tab(tab); entry && !entry->isLocked())
      all.push_back({.id = tab, .text = entry->tabName()});
  return all;
}
AssistantJob::Answer done() {
  if (!info.isTold()) return info.ask();
  const bool isLeft = std::ranges::any_of(wantedTargets(id), [](const Target& target) {
    return isOpenToday(target.id) && countsOf(target.id).left() > 0;
  });
  return isLeft ? AssistantJob::no : AssistantJob::yes;
}

const AssistantJob resourceDungeons{
    {.id = id,
     .able = able,
     .step = play,
     .eachMinute = eachMinute,
     .resumes = {MapAi::resourceDungeon, fights},
     .done = done,
     .asksAnew = info.forget,
     .targets = tabs,
     .setsEach = true,
     .fightsAt = fights,
     .forget = [] { *state = {}; }}};

}  // namespace
}  // namespace layer
