/*
 * Runs two guild events on maps of their own, the feast and the defence. Both leave the way in and
 * out to a `MapActivity` and add steps for what is done on the map. In the feast `play` orders
 * drinks one at a time and then stays, while `eachMinute` claims the rewards. In the defence
 * `play` spends once on arrival and then waits for the end panel, while `isOver`, set by a refused
 * entry, stops the job at any step.
 */
#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/jobs/MapActivity.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {

using namespace JobRunner;

// What guilds do together: their feast, and their defence.
namespace {

// The feast: orders two kinds of drinks, and claims the rewards for treating the others.
namespace feast {

using namespace GuildCampManager;

constexpr int64_t id = 12;
// The numbers begin at 10 to keep clear of the steps of `MapActivity`, which `play` handles
// alongside these.
enum Step : int64_t { drinksFirst = 10, drinksSecond, feasts };
enum Options : int64_t { firstDrink = 18, secondDrink };

bool feastGoesOn() { return PlayerInfo::isInGuild() && isRunning(); }

// Orders one drink per call. True keeps the step, so the same kind is tried again until its limit
// is reached, the money is short or the server refuses.
bool orderDrink(int64_t kind, int64_t option) {
  const auto row = GuildDinneDrinkData.Get(kind);
  if (!row || !settingIsOn(option) || drinkCount(kind) >= row->DrinkLimit) return false;
  // Each cost is checked by itself, as a pair of currency and amount. An incomplete pair rules the
  // drink out.
  for (const auto& cost : row->DrinkCost)
    if (cost.size() < 2 || !PlayerInfo::checkCurrencyEnough(cost[0], cost[1])) return false;
  if (send(msg::U2GS_GuildCampDrink{.m_type = kind}, quietly)) await(msg::GS2U_GuildCampDrinkRet::id);
  return true;
}
// A drink that the server refuses isn't ordered again.
void GS2U_GuildCampDrinkRet(const msg::GS2U_GuildCampDrinkRet& reply) {
  if (!reply.m_err_code || (step() != drinksFirst && step() != drinksSecond)) return;
  // Relies on the order of the steps: from `drinksFirst` to `drinksSecond`, and from there to
  // `feasts`.
  setStep(id, step() + 1);
}
const Handlers handlers{GS2U_GuildCampDrinkRet};

constexpr MapActivity camp{mapID, enterCamp};
int64_t play(int64_t at) {
  constexpr int64_t quiet = 121;  // seconds at the start in which nothing is ordered
  // The way in is left to `camp` before the feast is checked, so an end of the feast is acted on
  // only from `there` onwards.
  if (at < MapActivity::there) return camp.step(at);
  if (!feastGoesOn()) return camp.step(MapActivity::leaves);
  switch (at) {
    case MapActivity::there: return timer::time() - double(feastStart()) > quiet ? int64_t{drinksFirst} : at;
    case drinksFirst:
      if (orderDrink(1, firstDrink)) return at;
      [[fallthrough]];
    // The step is named here because `at` may still be `drinksFirst` after falling through, and
    // returning that would go back to the first drink.
    case drinksSecond: return orderDrink(2, secondDrink) ? int64_t{drinksSecond} : int64_t{feasts};
    default: return inCity() ? int64_t{AssistantJob::done} : at;
  }
}

void eachMinute() {
  joinFire(true);
  // Rewards for treating are claimed only once the player has had a drink of the second kind.
  if (!feastIsOn() || feastJustBegan() || !drinkCount(2)) return;
  const List<TreatReward> rewards = treatRewards();
  // `rewardTaken` counts from 1 and the list from 0: the reward at index 0 is number 1.
  for (int64_t i = 0; i < rewards.size(); ++i)
    if (!rewardTaken(i + 1) && rewards[i].points <= treatPoints())
      send(msg::U2GS_GuildCampGetSatgeAward{.m_stage = rewards[i].stage}, each);
}

const AssistantJob job{
    {.id = id,
     .timeLimited = true,
     .able = [] { return feastGoesOn() ? AssistantJob::yes : AssistantJob::no; },
     .step = play,
     .eachMinute = eachMinute,
     .resumes = {MapAi::guildCamp, MapActivity::there},
     .done = [] { return hoursAreOver(GuildCampManager::gate.functionId); },
     .revives = [] { return true; }}};

}  // namespace feast

// The defence: the player reinforces, calls the boss, and stays where the monsters come.
namespace defence {

using namespace GuildDefenceManager;

enum Step : int64_t { fights = 10 };
constexpr int64_t callsBoss = 29;

AccountState<bool> isOver;  // the server lets nobody in any more; forgotten as the assistant begins anew
void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  constexpr int64_t over = 2732;
  // The reply serves entries to other maps as well, so it counts only if the defence was asked
  // for.
  if (reply.m_result == over && asked<msg::U2GS_EnterGuildGuardMap>()) *isOver = true;
}
const Handlers handlers{GS2U_RequestEnterMapResult};
const Needed<msg::GS2U_GetGuildGuardInfo> info{askForDefence};

AssistantJob::Answer able() {
  if (!PlayerInfo::isInGuild() || *isOver) return AssistantJob::no;
  // An opening time of 0 is treated as not yet known, even if an answer has come.
  if (!info.isTold() || !openingTime()) return info.ask();
  return double(openingTime()) <= timer::time() ? AssistantJob::yes : AssistantJob::no;
}

// Reinforces as often as the player's diamonds allow. They are counted here, as the server tells later
// what it has taken.
void reinforce() {
  // One option for each kind, in order. `kinds` must not exceed the three entries.
  constexpr int64_t options[] = {22, 27, 28};
  // One budget serves all kinds, so the earlier ones are paid for first.
  int64_t budget = PlayerInfo::purse().boundDiamonds + PlayerInfo::purse().diamonds;
  for (int64_t kind = 1; kind <= kinds; ++kind) {
    const int64_t price = reinforcement(kind).price;
    if (!settingIsOn(options[kind - 1]) || reinforcement(kind).currency != CurrencyType::boundDiamonds)
      continue;
    // The budget has to exceed the price. With 100 and a price of 30 it goes 100, 70, 40, 10,
    // which makes three reinforcements; with 90 it stops at 30 after two.
    for (int64_t left = reinforcementsLeft(kind); left > 0 && budget > price; --left) {
      budget -= price;
      reinforceBuildings(kind);
    }
  }
}
void goToCentre() {
  const auto& places = GuildProtectData.Get(mapID).orEmpty().PositionStatus;
  // The coordinates are the second and third entries of the first place. Without them the player
  // stays where they are.
  if (!places.empty() && places[0].size() > 2)
    LocalPlayer::MoveTo({double(places[0][1]), double(places[0][2])});
}

constexpr MapActivity defenceMap{mapID, enterDefence};
int64_t play(int64_t at) {
  if (!PlayerInfo::isInGuild() || *isOver) return AssistantJob::done;
  switch (at) {
    // Runs once per arrival, as it hands over to `fights` at once; repeated, it would spend
    // diamonds again.
    case MapActivity::there:
      reinforce();
      if (settingIsOn(callsBoss) && whyNoBoss().empty()) callDefenceBoss();
      goToCentre();
      return fights;
    case fights:
      // Without the end panel the player stays, unless they are back in the city, which also ends
      // the job.
      if (!GuildDefenceEndPanel.isThere()) return inCity() ? int64_t{AssistantJob::done} : at;
      GuildDefenceEndPanel.Close();
      return MapActivity::leaves;
    default: return defenceMap.step(at);
  }
}

const AssistantJob job{
    {.id = 15,
     .timeLimited = true,
     .able = able,
     .step = play,
     .eachMinute =
         [] {
           drinkPotion();
           // The figure may have strayed in the fight, so it is sent back each minute, and after a
           // death through `died`.
           if (defenceMap.isThere()) goToCentre();
         },
     .resumes = {MapAi::guildDefence, MapActivity::there},
     .done = [] { return hoursAreOver(GuildDefenceManager::gate.functionId); },
     .asksAnew = info.forget,
     .died = goToCentre,
     .revives = [] { return true; },
     .forget = [] { *isOver = false; }}};

}  // namespace defence
}  // namespace
}  // namespace layer
