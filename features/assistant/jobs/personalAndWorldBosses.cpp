/*
 * Runs two assistant jobs, one for personal and one for world bosses. In each, play() takes the
 * step reached and returns the next one or an outcome: choose() picks a boss and enters, then come
 * the fight, the rewards without a fight and the way out. Both share takeQuickOnce() and its flag
 * hasAskedQuickReward, which choose() clears before it enters. Decisions on the runs left need
 * counts that are known, so these are asked for first.
 */
#include <algorithm>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "features/assistant/Retry.h"
#include "features/assistant/jobs/bossTargets.h"
#include "features/bosses/bossEntries.h"
#include "host/Screens.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace JobRunner;
using namespace BossHuntManager;

// Personal and world bosses: one fight after the other, and rewards without a fight where the
// player gets them.
namespace {

// Set while a reward without a fight is asked for. Only a good answer allows the next one.
AccountState<bool> hasAskedQuickReward;
// Error code 0 clears the flag, so a further reward may follow. With another code it stays set
// until choose() of either job enters the next fight.
void GS2U_quick_award_ret(const msg::GS2U_quick_award_ret& reply) {
  *hasAskedQuickReward = reply.m_err_code != 0;
}
const Handlers handlers{GS2U_quick_award_ret};
// True tells the claims step to wait and call again, false that nothing more is to be had. The
// check for a request under way must come first: the flag is already set by then, and the next
// check would end the claims before the reply.
bool takeQuickOnce(QuickKind kind, bool canPay = true) {
  if (underWay<msg::U2GS_quick_award>()) return true;
  if (!offersQuickReward(kind) || *hasAskedQuickReward || !areRunsKnown(kind)) return false;
  if (!hasRewardLeftOrSays(kind)) return false;
  const bool isLeft = kind == ofWorldBosses ? hasQuickRewardLeftOrSays(kind) : runs(kind).quick > 0;
  if (!isLeft || !canPay) return false;
  *hasAskedQuickReward = true;
  // The flag is set before this call, so that the reply has the last word on it.
  requestQuickReward(DungeonManager::map().id);
  return true;
}

namespace personal {

constexpr int64_t id = 4;
enum Step : int64_t { asks = 1, usesCard, awaitsCard, chooses, arrives, fights, claims, leaves };
constexpr int64_t paysMoney = 4;  // an option

// Free only if both counts are 0. With a price of 1 item or 50 money, a player without the item
// can pay only if the option paysMoney is on and the 50 are there.
bool canPay(int64_t dungeon) {
  const auto [item, money] = ticketOf(dungeon);
  return (!item.count && !money.count) || (item.item && item.enough()) ||
         (money.item && settingIsOn(paysMoney) && PlayerInfo::checkCurrencyEnough(money.item, money.count));
}
AssistantJob::Answer able() {
  const auto bosses = wantedTargets(id);
  if (bosses.empty()) return AssistantJob::no;
  if (!areRunsKnown(ofPersonalBosses)) return JobRunner::ask(askRuns);
  return canPay(bosses[0].id) && (runs(ofPersonalBosses).left > 0 || hasCard()) ? AssistantJob::yes
                                                                                : AssistantJob::no;
}
std::optional<Target> nextBoss() {  // no value: there is none, or the player can't pay for it
  // Only the first boss not given up counts: if the player can't pay for it, a cheaper one further
  // down isn't tried.
  for (const Target& boss : wantedTargets())
    if (!gaveUp(id, boss.id)) return canPay(boss.id) ? std::optional(boss) : std::nullopt;
  return {};
}
int64_t askRunsThen(int64_t next) {
  askRuns();
  await(msg::GS2U_GetArtiDungeonInfoResult::id);
  return next;
}

int64_t choose() {
  if (!leave()) return chooses;
  const auto boss = nextBoss();
  if (runs(ofPersonalBosses).left <= 0 || !boss) return AssistantJob::nothingNow;
  setHuntedBoss(boss->id);
  *hasAskedQuickReward = false;
  enterPersonalBoss(boss->id);
  return arrives;
}
int64_t play(int64_t at) {
  const bool isThere = DungeonManager::map().ai == MapAi::personalBoss && isOnMap(DungeonManager::map().id);
  switch (at) {
    case asks: return askRunsThen(usesCard);
    case usesCard:
      // A card is used only when no run is left and there is a boss to spend the new run on.
      if (runs(ofPersonalBosses).left > 0 || !hasCard() || !nextBoss()) return chooses;
      AssistantManager::useItem(cardItem(), 1, [](bool used) {
        // The answer may come when another job has taken over, whose step must not be changed.
        if (job() != id) return;
        setStep(id, chooses);
        if (used) askRunsThen(chooses);  // asks how many runs the card has given
      });
      return awaitsCard;
    case awaitsCard: return onceThere(false, chooses);
    case chooses: return choose();
    case arrives: return onceThere(isThere, fights);
    case fights:
      if (!isThere) return leaves;
      if (DungeonManager::map().state < DungeonManager::Map::ended) return at;
      rest(15);
      return claims;
    // Repeats itself as long as takeQuickOnce() returns true. With two quick runs left and good
    // answers, it asks, waits, asks again, and leaves once the count is 0. The ticket is checked
    // anew each time.
    case claims:
      if (!rested()) return at;
      if (!isThere || !isChosen() || !takeQuickOnce(ofPersonalBosses, canPay(DungeonManager::map().id)))
        return leaves;
      CommonNotice::closeBattleResult();
      rest(5);
      return at;
    default:
      if (!leave()) return at;
      if (wasUnderWay()) return AssistantJob::done;
      return mustGiveWay() ? int64_t{AssistantJob::gaveWay} : int64_t{asks};
  }
}

const AssistantJob job{
    {.id = id,
     .able = able,
     .step = play,
     .resumes = {MapAi::personalBoss, fights},
     .done =
         [] {
           // Only runs count here; a card that could still give one doesn't keep the job open,
           // though able() does count it.
           if (areRunsKnown(ofPersonalBosses))
             return runs(ofPersonalBosses).left > 0 ? AssistantJob::no : AssistantJob::yes;
           return JobRunner::ask(askRuns);
         },
     .asksAnew = askRuns,
     .targets = soloBosses,
     .fightsAt = fights,
     .revives = [] { return true; }}};

}  // namespace personal

namespace ofWorld {

constexpr int64_t id = 11;
enum Step : int64_t { goesToCity = 1, chooses, arrives, fights, claims, asks };

// A copy, because choose() picks from a local list that is gone when it returns.
AccountState<Target> target;

// The result points into the given list, which must outlive it. Bosses without known state are
// passed over, and on maps with PkType 1 the player needs a guild.
const Target* nextBoss(const List<Target>& all) {
  for (const Target& boss : all) {
    const auto known = worldBossOn(boss.mapId);
    const bool mayFight = MapsettingData.Get(boss.mapId).orEmpty().PkType != 1 || PlayerInfo::isInGuild();
    if (known && !known->m_is_dead && mayFight && !gaveUp(id, boss.id)) return &boss;
  }
  return nullptr;
}
AssistantJob::Answer able() {
  if (gaveUp(id)) return AssistantJob::no;
  if (!areRunsKnown(ofWorldBosses)) return JobRunner::ask(askWorldBosses);
  return runs(ofWorldBosses).left > 0 && nextBoss(wantedTargets(id)) ? AssistantJob::yes : AssistantJob::no;
}

int64_t choose() {
  const auto all = wantedTargets();
  const Target* boss = runs(ofWorldBosses).left > 0 && !gaveUp(id) ? nextBoss(all) : nullptr;
  if (!boss) return AssistantJob::nothingNow;
  *target = *boss;
  setHuntedBoss(boss->id);
  *hasAskedQuickReward = false;
  enterWorldBoss(boss->mapId, boss->id);
  return arrives;
}
int64_t play(int64_t at) {
  switch (at) {
    case goesToCity:
      if (!leave()) return at;
      return isChosen() ? int64_t{chooses} : int64_t{AssistantJob::done};
    case chooses: return choose();
    case arrives: return onceThere(isOnMap(target->mapId), fights);
    // Covers only the ends without a victory message: back in the city, or the job or this boss
    // given up. A finished fight goes on through claimAfterRest() instead.
    case fights: return inCity() || gaveUp(id) || gaveUp(id, target->id) ? int64_t{asks} : at;
    case claims:
      if (!rested()) return at;
      if (inCity() || !takeQuickOnce(ofWorldBosses)) return asks;
      ScriptCallHost::TryCloseUIScene("NewWorldBossRewardPanel");
      rest(2);
      return at;
    default:
      if (!leave()) return at;
      askWorldBosses();
      await(msg::GS2U_GetBossWorldInfoResult::id);
      if (wasUnderWay()) return AssistantJob::done;
      return mustGiveWay() ? int64_t{AssistantJob::gaveWay} : int64_t{goesToCity};
  }
}
void attack() {
  if (step() == fights && isOnMap(target->mapId)) LocalPlayer::SetLocalMoveTarget(target->id);
}
// Asks now and then whether the boss still lives: players who come late aren't told that the fight is over.
struct Looks {
  Retry retry{30};
};
AccountState<Looks> looks;
void GS2U_GetBossWorldInfoResult(const msg::GS2U_GetBossWorldInfoResult&) { looks->retry.succeeded(); }
const Handlers handlers{GS2U_GetBossWorldInfoResult};
void eachMinute() {
  if (step() != fights || !isOnMap(target->mapId)) return;
  // Goes straight to asks and so skips the claims. A boss without known state doesn't count as
  // dead here.
  if (worldBossOn(target->mapId).orEmpty().m_is_dead) return setStep(id, asks);
  aimAt(target->id);
  if (!looks->retry.isDue()) return;
  looks->retry.failed();  // counts as failed until the answer comes
  askWorldBosses();
}
void claimAfterRest() {
  // Ignores the end of a fight that this job isn't in, or has already left through eachMinute().
  if (step() != fights) return;
  rest(2);
  setStep(id, claims);
}

// Resumes by leaving the map, unlike the personal job, which resumes in the fight: the later steps
// read target, which only choose() sets.
const AssistantJob job{
    {.id = id,
     .able = able,
     .step = play,
     .eachMinute = eachMinute,
     .resumes = {MapAi::worldBoss, goesToCity},
     .done =
         [] {
           if (areRunsKnown(ofWorldBosses))
             return runs(ofWorldBosses).left > 0 ? AssistantJob::no : AssistantJob::yes;
           return JobRunner::ask(askWorldBosses);
         },
     .asksAnew = askWorldBosses,
     .targets = worldBosses,
     .finished = {AssistantJob::worldBossIsOver, claimAfterRest},
     .died = attack,
     .fightsAt = fights,
     .revives = [] { return true; }}};

}  // namespace ofWorld
}  // namespace
}  // namespace layer
