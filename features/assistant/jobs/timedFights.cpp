/*
 * Leads the player into four timed fights and out again: the flame demon, the melee, the ashura
 * ground and the guilds' contest. Each job pairs a Needed message, which tells whether the fight
 * is on, with a MapActivity that does the steps. The checks ask for that message before they read
 * the manager's state, and both forget and asksAnew drop it, so that the next check asks again.
 * The demon and the contest add conditions of their own to the steps.
 */
#include "config/MapAi.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "features/activities/melee/MeleeManager.h"
#include "features/arenas/ashura/AshuraManager.h"
#include "features/assistant/jobs/MapActivity.h"
#include "features/guild/contest/GuildContestManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace JobRunner;

// Fights at some hours of the day, in which the player's figure fights by itself: the assistant only leads
// there and back.
namespace {

AssistantJob::Answer answer(bool able) { return able ? AssistantJob::yes : AssistantJob::no; }

// The flame demon

const Needed<msg::GS2U_RequesYanMoInfoRet> demon{FlameDemonManager::askSchedule};

AssistantJob::Answer demonIsThere() {
  if (!demon.isTold()) return demon.ask();
  const int64_t start = FlameDemonManager::startsAt();
  const auto now = static_cast<int64_t>(timer::time());
  // A start of 0 means that no fight is known. The end is exclusive.
  return answer(start && start <= now && now < FlameDemonManager::endsAt());
}
AssistantJob::Answer demonIsOver() {
  // Only the answer "later" is passed on. A plain no isn't enough to call the job over, since the
  // fight may still be to come today.
  if (demonIsThere() == AssistantJob::later) return AssistantJob::later;
  constexpr int64_t day = 86400;
  const double left = double(FlameDemonManager::endsAt()) - timer::time();
  // Compares the time to the end with the time to midnight. At 20:00, 14400 seconds of the day are
  // left: an end in 1800 seconds is still today, so the job isn't over, while one in 72000 seconds
  // belongs to tomorrow, so it is.
  return answer(left <= 0 || left >= double(day - timer::timeOfDay()));  // the next one is on another day
}
constexpr MapActivity demonFight{MapAi::flameDemon, FlameDemonManager::enterMap};
int64_t playDemon(int64_t at) {
  // The end panel is what shows that the fight is over. Until it appears, the shared steps go on.
  if (at != MapActivity::there || !FlameDemonManager::FlameDemonBattleEndPanel.isThere())
    return demonFight.step(at);
  FlameDemonManager::FlameDemonBattleEndPanel.Close();
  return MapActivity::leaves;
}
const AssistantJob flameDemon{
    {.id = 13,
     .timeLimited = true,
     .able = demonIsThere,
     .step = playDemon,
     .resumes = {MapAi::flameDemon, MapActivity::there},
     .done = demonIsOver,
     .asksAnew = demon.forget,
     .revives = [] { return true; },
     .forget = demon.forget}};

// The melee

const Needed<msg::GS2U_MeleeState> meleeState{MeleeManager::askState};
AssistantJob::Answer meleeRuns() {
  if (!meleeState.isTold()) return meleeState.ask();
  // Without a told state the empty one is read, whose 0 means no. Any other value counts as
  // running, whereas the ashura ground below needs one above 0.
  return answer(MeleeManager::toldState().orEmpty().m_state != 0);
}
constexpr MapActivity meleeFight{2110000, MeleeManager::enter};
const AssistantJob melee{
    {.id = 14,
     .timeLimited = true,
     .able = meleeRuns,
     .step = [](int64_t at) { return meleeFight.step(at); },
     .resumes = {MapAi::melee, MapActivity::there},
     .done = [] { return hoursAreOver(MeleeManager::functionId); },
     .asksAnew = meleeState.forget,
     .forget = meleeState.forget}};

// The ashura ground

const Needed<msg::GS2U_AshuraState> ashuraState{AshuraManager::askState};
AssistantJob::Answer ashuraRuns() {
  if (!ashuraState.isTold()) return ashuraState.ask();
  return answer(AshuraManager::state().orEmpty().m_state > 0);
}
constexpr MapActivity ashuraFight{2110001, AshuraManager::enter};
const AssistantJob ashura{
    {.id = 18,
     .timeLimited = true,
     .able = ashuraRuns,
     .step = [](int64_t at) { return ashuraFight.step(at); },
     .resumes = {MapAi::ashura, MapActivity::there},
     .done = [] { return hoursAreOver(101); },
     .asksAnew = ashuraState.forget,
     .forget = ashuraState.forget}};

// The guilds' contest

const Needed<msg::GS2U_RequestGCInfoRet> contestInfo{GuildContestManager::askForContest};
AssistantJob::Answer contestRuns() {
  // Comes before the question to the server, so a player without a guild never causes one from
  // here.
  if (!PlayerInfo::isInGuild()) return AssistantJob::no;
  if (!contestInfo.isTold()) return contestInfo.ask();
  return answer(GuildContestManager::inBattleTime() && GuildContestManager::takesPart());
}
constexpr MapActivity contestFight{3300001, [] {
                                     GuildContestManager::askForContest();
                                     GuildContestManager::enterContest();
                                   }};
const AssistantJob contest{
    {.id = 20,
     .timeLimited = true,
     .able = contestRuns,
     .step = [](int64_t at) { return PlayerInfo::isInGuild() ? contestFight.step(at) : AssistantJob::done; },
     .resumes = {MapAi::guildHegemony, MapActivity::there},
     .done = [] { return hoursAreOver(GuildContestManager::gate.functionId); },
     .asksAnew = contestInfo.forget,
     .forget = contestInfo.forget}};

}  // namespace
}  // namespace layer
