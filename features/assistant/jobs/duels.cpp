/*
 * Plays two timed fights step by step: duels of one against one, and the ring of three against
 * three. In each half `able` decides whether to begin, and `play` gets the current step and
 * returns the next one, or the same one to go on waiting. Answers from the server come in through
 * the handlers, which move a waiting step on with `setStep`. The duels also share `isSearching`
 * and `claimed` between their steps, while the ring goes by its step alone. After a fight both
 * return to their first step, and the checks on fights left and opening hours end the round trip.
 */
#include <set>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/duels/DuelManager.h"
#include "features/duels/RingFightManager.h"
#include "host/BattleUIManager.h"
#include "host/Screens.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

using namespace JobRunner;

// Duels, and the ring in which three fight three: fight after fight, as long as there are any today.
namespace {

namespace oneOnOne {

using namespace DuelManager;

constexpr int64_t id = 16;
constexpr std::string_view mainScreen = "1V1MainPanel", resultScreen = "Fight1V1ResultPanel";
enum Step : int64_t { goesToCity = 1, opens, claims, matches, waits, fights, claimsLast, ends };

bool claimsRewards() {
  constexpr int64_t option = 20;
  return settingIsOn(option);
}
bool dailyRewardWaits() {
  const auto& now = season().orEmpty();
  return now.m_office > 0 && !now.m_isGetDayAward;
}
// Both ends of the season's hours are exclusive, and a fight must be left.
bool canDuelNow() {
  const auto& now = season().orEmpty();
  return now.m_fightCount > 0 && double(now.m_activityStartTime) < timer::time() &&
         timer::time() < double(now.m_activityStopTime);
}
// A player without fights left still gets a yes if the daily reward waits and the option to claim
// is on. Attainment rewards alone don't start the job.
AssistantJob::Answer able() {
  if (!season()) return JobRunner::ask(askStanding);
  return canDuelNow() || (claimsRewards() && dailyRewardWaits()) ? AssistantJob::yes : AssistantJob::no;
}

// One reward after the other, and each of them once. False: there is none left.
AccountState<std::set<int64_t>> claimed;
bool claimNext() {
  // The daily reward shares the set with the attainment IDs, so no attainment may have the ID 0.
  constexpr int64_t daily = 0;
  if (!claimsRewards()) return false;
  // While a claim is unanswered this reports true, which keeps `play` on its claiming step and
  // holds back the next request.
  if (underWay<msg::U2GS_GainOneFightDailyAward>() || underWay<msg::U2GS_GainOneFightRingAttainment>())
    return true;
  // `insert` succeeds just the first time. A reward that still seems to wait after its claim is
  // passed over, so the step can't loop on it.
  if (dailyRewardWaits() && claimed->insert(daily).second) {
    claimDaily();
    return true;
  }
  for (const Task& task : tasks())
    if (task.waits() && claimed->insert(task.progress.m_attainmentDataID).second) {
      claim(task.progress.m_attainmentDataID);
      return true;
    }
  return false;
}

AccountState<bool> isSearching;  // the server looks for a rival, which may take long
int64_t play(int64_t at) {
  const bool isFighting = DungeonManager::map().ai == MapAi::duel1v1;
  switch (at) {
    // A search noted in the last round must not hold up the step `waits` in this one.
    case goesToCity: *isSearching = false; return leave() ? int64_t{opens} : at;
    case opens:
      if (ScriptCallHost::UIIsOpenByName(mainScreen)) return claims;
      if (beginTry()) openScreen({}, true);
      return onceThere(false, claims);
    case claims: return claimNext() ? at : int64_t{matches};
    case matches:
      if (!canDuelNow()) return claimsLast;
      // `wasAuto` is read here, before the search begins, so that the player's own setting is what
      // comes back at the end.
      callAtEnd([wasAuto = isAuto()] { setAuto(wasAuto); });
      findMatches();
      return waits;
    case waits:
      if (isFighting) return fights;
      if (!canDuelNow()) return claimsLast;
      // During a search `onceThere` isn't even called, so its limit on waiting doesn't count then.
      // Without a search it decides how long to stay before the last claims.
      return *isSearching || onceThere(false, waits) ? at : int64_t{claimsLast};
    case fights:
      // The result screen ends the step even though the player is still on the duel's map;
      // `goesToCity` then leads them out and starts another round.
      return isFighting && !ScriptCallHost::UIIsOpenByName(resultScreen) ? at : int64_t{goesToCity};
    case claimsLast:
      if (claimNext()) return at;
      rest(5);
      return ends;
    default:
      if (!rested()) return at;
      // The standing is dropped so that `able` asks the server for it before the next start.
      forgetSeason();
      ScriptCallHost::TryCloseUIScene(mainScreen);
      return AssistantJob::nothingNow;
  }
}

// If the server doesn't look for a rival, the player would wait in vain.
void GS2U_ChangeOneFightMatchStateRet(const msg::GS2U_ChangeOneFightMatchStateRet& reply) {
  *isSearching = !reply.m_result && reply.m_state;
  if (step() == waits && (reply.m_result || !reply.m_state)) setStep(id, claimsLast);
}
const Handlers handlers{GS2U_ChangeOneFightMatchStateRet};

// Resuming at `waits` suits a player already on the duel's map, as that step passes straight on to
// `fights`. Clearing `claimed` lets rewards be claimed again.
const AssistantJob job{
    {.id = id,
     .timeLimited = true,
     .able = able,
     .step = play,
     .resumes = {MapAi::duel1v1, waits},
     .done = [] { return hoursAreOver(206); },
     .fightsAt = fights,
     .forget = [] { claimed->clear(); }}};

}  // namespace oneOnOne

namespace threeOnThree {

using namespace RingFightManager;

constexpr int64_t id = 17;
// `refusal` has no case of its own in `play`: it reaches the default, which gives up for now.
enum Step : int64_t { goesToCity = 1, opens, matches, asks, waits, fights, refusal };

bool canFightNow() { return secondsToOpening() <= 0 && season().orEmpty().m_fightCount > 0; }
AssistantJob::Answer able() {
  if (season()) return canFightNow() ? AssistantJob::yes : AssistantJob::no;
  return JobRunner::ask([] {
    constexpr int64_t onlyAsks = 1;
    send(msg::U2GS_GetCroFightRingInfo{.m_isInvite = onlyAsks}, quietly);
  });
}
int64_t end() {
  eventHub::emit(closes);
  return AssistantJob::nothingNow;
}

void GS2U_ChangeCroFightRingMatchStateRet(const msg::GS2U_ChangeCroFightRingMatchStateRet& reply) {
  // Replies at other steps are ignored, so a later change of state can't pull the player out of a
  // wait or a fight.
  if (step() == asks) setStep(id, !reply.m_result && reply.m_state == 1 ? waits : refusal);
}
const Handlers handlers{GS2U_ChangeCroFightRingMatchStateRet};

// The check of the step is needed because `eachMinute` and `died` call this too, whatever the job
// is doing.
void joinFight() {
  if (step() == fights) BattleUIManager::PlayerMoveToFight();
}
int64_t play(int64_t at) {
  switch (at) {
    case goesToCity: return leave() ? int64_t{opens} : at;
    case opens:
      if (!canFightNow()) return end();
      if (RingFightPanel.isOpen()) return matches;
      if (beginTry()) openScreen();
      return onceThere(false, matches);
    case matches:
      if (!canFightNow()) return end();
      send(msg::U2GS_ChangeCroFightRingMatchState{.m_state = 1});
      return asks;
    case asks: return onceThere(false, waits);
    case waits:
      // In the city the player waits as long as the ring is open. Being elsewhere means that the
      // fight has begun.
      if (inCity()) return secondsToOpening() <= 0 ? at : end();
      // This rest carries over into `fights`: that step first sends the player into the fight
      // after 30, then after every further 6.
      rest(30);
      return fights;
    case fights:
      // Back in the city the fight is over. The next round ends at `opens` if no fight is left.
      if (inCity()) return goesToCity;
      if (rested()) {
        joinFight();
        rest(6);
      }
      return at;
    default: return AssistantJob::nothingNow;
  }
}

const AssistantJob job{
    {.id = id,
     .timeLimited = true,
     .able = able,
     .step = play,
     .eachMinute = joinFight,
     .resumes = {MapAi::crossServerRing, fights},
     .done = [] { return hoursAreOver(105); },
     .died = joinFight,
     .fightsAt = fights}};

}  // namespace threeOnThree
}  // namespace
}  // namespace layer
