/*
 * Answers calls for help from the guild one at a time: it fetches the open calls, picks one,
 * travels to its map and walks to the boss. `able` looks at the list first, and `play` fetches it
 * afresh before choosing. The chosen call and the walks made for it are kept in `state`, which
 * `walk` uses at each turn of the step `helps`. Success, as told by the server, or giving up leads
 * to the last step, which goes home.
 */
#include <cmath>
#include <set>

#include "core/ModuleState.h"
#include "core/message.h"
#include "features/assistant/AssistantJob.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/BattleManager.h"
#include "host/Walking.h"
#include "shared/player/Me.h"

namespace layer {

using namespace JobRunner;
using namespace SOSManager;

// Helps members of the guild who have called for help against a boss.
namespace {

constexpr int64_t id = 25;
enum Step : int64_t { goesToCity = 1, asks, answers, travels, helps, leaves };

struct State {
  // Calls stay in here after the help has ended, so none is answered twice until `forget` clears
  // the state.
  std::set<int64_t> answered;
  msg::SOSData call;
  bool walks = false;
  int64_t walked = 0;  // how often the player set out
};
AccountState<State> state;

const msg::SOSData* nextCall() {
  // Null stands both for a list that isn't there yet and for one without a suitable call; callers
  // that must tell them apart check `openCalls` themselves.
  const auto calls = openCalls();
  if (!calls) return nullptr;
  for (const msg::SOSData& call : *calls) {
    if (state->answered.contains(call.m_help_id) || call.m_player_info.m_playerID == PlayerInfo::me().id)
      continue;
    if (mayHelpOn(call.m_map_data_id)) return &call;
  }
  return nullptr;
}
AssistantJob::Answer able() {
  if (!PlayerInfo::isInGuild() || helpCoinsLeft() <= 0) return AssistantJob::no;
  if (!openCalls()) return JobRunner::ask([] { askForCalls(); });
  const bool isCalled =
      nextCall() && !StormCityManager::isHeldByWeddingAndSays() && !StormCityManager::leaveBorder(true);
  // The list is dropped only after `isCalled` has been worked out from it. The next question then
  // gets current calls.
  forgetCalls();
  return isCalled ? AssistantJob::yes : AssistantJob::no;
}

// Walks to the boss, and again after each death.
int64_t walk() {
  constexpr double near = 20;
  constexpr int64_t mostWalks = 5;
  const auto here = LocalPlayer::place();
  if (BattleManager::isLocalPlayerDead()) {
    // Clearing this makes the player set out again once they are alive.
    state->walks = false;
    return helps;
  }
  // The call's `m_y` is compared with `z`, the second axis of the ground. Being 12 and 16 away
  // gives a distance of 20, which is just near enough.
  if (std::hypot(state->call.m_x - here.x, state->call.m_y - here.z) <= near) {
    state->walks = false;
  } else if (!state->walks) {
    // Five walks are allowed; the sixth attempt leaves instead.
    if (++state->walked > mostWalks) return leaves;
    state->walks = true;
    LocalPlayer::MoveTo({state->call.m_x, state->call.m_y});
  }
  return helps;
}

int64_t play(int64_t at) {
  if (!PlayerInfo::isInGuild()) return AssistantJob::done;
  switch (at) {
    case goesToCity:
      if (!leave()) return at;
      // Help still under way from before is cancelled before a new call is chosen.
      if (isAwayToHelp()) cancelHelp();
      forgetCalls();
      askForCalls();
      return asks;
    case asks: return onceThere(bool(openCalls()), answers);
    case answers: {
      const msg::SOSData* call = nextCall();
      if (!call) return AssistantJob::nothingNow;
      // Noted before the journey, so a call that can't be reached isn't chosen again.
      state->answered.insert(call->m_help_id);
      state->call = *call;
      state->walks = false;
      state->walked = 0;
      // If the call names no boss, 1 stands for it: deaths have to count.
      setHuntedBoss(std::max<int64_t>(1, call->m_boss_data_id));
      goToHelp(state->call);
      return travels;
    }
    case travels: return onceThere(isOnMap(state->call.m_map_data_id), helps);
    // Checked before each walk: a player back in the city, no longer on a mission to help, or
    // giving up has nothing to walk to.
    case helps: return inCity() || !isAwayToHelp() || gaveUp(id) ? int64_t{leaves} : walk();
    default:
      if (!leave()) return at;
      startOver();
      return AssistantJob::done;
  }
}

void GS2U_helpSuccess(const msg::GS2U_helpSuccess&) {
  if (step() == helps) setStep(id, leaves);
}
const Handlers handlers{GS2U_helpSuccess};

const AssistantJob job{
    {.id = id,
     .able = able,
     .step = play,
     .died =
         [] {
           if (const int64_t boss = state->call.m_boss_data_id) LocalPlayer::SetLocalMoveTarget(boss);
         },
     .mostDeaths = 5,
     .revives = [] { return true; },
     .forget = [] { *state = {}; }}};

}  // namespace
}  // namespace layer
