/*
 * Sets up four timed fights as jobs, each of which joins a question to the server with a visit to
 * a map. `able` asks as long as the answer is missing and then judges by what the manager has been
 * told; the `Visit` takes the steps there and back. The answers are kept in the `Needed` objects
 * until `forget` or `asksAnew` drops them, after which `able` has to ask again. The flame demon
 * and the guilds' contest add checks of their own to the steps of the visit.
 */
#include "config/MapAi.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "features/activities/melee/MeleeManager.h"
#include "features/arenas/ashura/AshuraManager.h"
#include "features/assistant/jobs/Visit.h"
#include "features/guild/contest/GuildContendHegemonyManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace AssistantHost;

// Fights at some hours of the day, in which the player's figure fights by itself: the assistant only leads
// there and back.
namespace {

HostJob::Answer answer(bool able) { return able ? HostJob::yes : HostJob::no; }

// The flame demon

const Needed<msg::GS2U_RequesYanMoInfoRet> demon{FlameDemonManager::askStanding};

HostJob::Answer demonIsThere() {
  if (!demon.isTold()) return demon.ask();
  const int64_t start = FlameDemonManager::startsAt();
  const auto now = static_cast<int64_t>(timer::time());
  // A start of 0 gives no, and the end itself no longer belongs to the fight.
  return answer(start && start <= now && now < FlameDemonManager::endsAt());
}
HostJob::Answer demonIsOver() {
  // Times that haven't been told yet must not pass for a fight that is over. The call also sends
  // the question if need be.
  if (demonIsThere() == HostJob::later) return HostJob::later;
  constexpr int64_t day = 86400;
  const double left = double(FlameDemonManager::endsAt()) - timer::time();
  // The right side is the time left until midnight. At 20:00 it is 86400 - 72000 = 14400 seconds:
  // an end 10800 seconds away is still today's, one 72000 seconds away is tomorrow's, so today's
  // fight is over.
  return answer(left <= 0 || left >= double(day - timer::timeOfDay()));  // the next one is on another day
}
constexpr Visit demonFight{MapAi::flameDemon, FlameDemonManager::enterMap};
int64_t playDemon(int64_t at) {
  // The end panel shows that the fight is over while the player is still on the map. It is closed
  // before they are led out.
  if (at != Visit::there || !FlameDemonManager::YanmoBattleEndPanel.isThere()) return demonFight.step(at);
  FlameDemonManager::YanmoBattleEndPanel.Close();
  return Visit::leaves;
}
const HostJob flameDemon{
    {.id = 13,
     .timeLimited = true,
     .able = demonIsThere,
     .step = playDemon,
     .resumes = {MapAi::flameDemon, Visit::there},
     .done = demonIsOver,
     .asksAnew = demon.forget,
     .revives = [] { return true; },
     .forget = demon.forget}};

// The melee

const Needed<msg::GS2U_MeleeState> meleeState{MeleeManager::askState};
HostJob::Answer meleeRuns() {
  if (!meleeState.isTold()) return meleeState.ask();
  // Any state other than 0 counts as running, whereas the ashura ground below needs one above 0.
  return answer(MeleeManager::toldState().orEmpty().m_state != 0);
}
constexpr Visit meleeFight{2110000, MeleeManager::enterRoom};
const HostJob melee{
    {.id = 14,
     .timeLimited = true,
     .able = meleeRuns,
     .step = [](int64_t at) { return meleeFight.step(at); },
     .resumes = {MapAi::melee, Visit::there},
     .done = [] { return over(MeleeManager::functionId); },
     .asksAnew = meleeState.forget,
     .forget = meleeState.forget}};

// The ashura ground

const Needed<msg::GS2U_AshuraState> ashuraState{AshuraManager::askState};
HostJob::Answer ashuraRuns() {
  if (!ashuraState.isTold()) return ashuraState.ask();
  return answer(AshuraManager::state().orEmpty().m_state > 0);
}
constexpr Visit ashuraFight{2110001, AshuraManager::enter};
const HostJob ashura{
    {.id = 18,
     .timeLimited = true,
     .able = ashuraRuns,
     .step = [](int64_t at) { return ashuraFight.step(at); },
     .resumes = {MapAi::ashura, Visit::there},
     .done = [] { return over(101); },
     .asksAnew = ashuraState.forget,
     .forget = ashuraState.forget}};

// The guilds' contest

const Needed<msg::GS2U_RequestGCInfoRet> contestInfo{GuildContendHegemonyManager::U2GS_RequestGCInfo};
HostJob::Answer contestRuns() {
  // This comes first so that nothing is asked for a player without a guild.
  if (!PlayerInfo::haveGuild()) return HostJob::no;
  if (!contestInfo.isTold()) return contestInfo.ask();
  return answer(GuildContendHegemonyManager::inBattleTime() && GuildContendHegemonyManager::takesPart());
}
// The contest's info is requested anew right before the request to enter.
constexpr Visit contestFight{3300001, [] {
                               GuildContendHegemonyManager::U2GS_RequestGCInfo();
                               GuildContendHegemonyManager::U2GS_RequestEnterGC();
                             }};
// A player who loses their guild meanwhile is done at whatever step they are, without going
// through the rest of the visit.
const HostJob contest{
    {.id = 20,
     .timeLimited = true,
     .able = contestRuns,
     .step = [](int64_t at) { return PlayerInfo::haveGuild() ? contestFight.step(at) : HostJob::done; },
     .resumes = {MapAi::guildHegemony, Visit::there},
     .done = [] { return over(GuildContendHegemonyManager::gate.functionId); },
     .asksAnew = contestInfo.forget,
     .forget = contestInfo.forget}};

}  // namespace
}  // namespace layer
