/*
 * Keeps what the server tells of the achievements and answers the page's questions from it.
 * askGoals() and claim() only send; the handlers store the reply in the account's state and raise
 * achievementsChanged, upon which the page reads goals() and isClaimed() again. Goals join the
 * config's needs with these stored numbers, or with the player's place in a ranking.
 */
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/rankings/BestPlayersManager.h"
#include "host/Texts.h"
#include "shared/notices/say.h"
#include "shared/start/TimeManager.h"

// How far the player is in each achievement, and what it gives.
namespace layer::PlayerTitleManager {
namespace {

struct State {
  std::map<int64_t, List<msg::GS2U_SendAchievementTarget::Condition_list>> reached;  // by achievement
  std::set<int64_t> claimed;
};
AccountState<State> state;

// The server

void GS2U_SendAchievementTarget(const msg::GS2U_SendAchievementTarget& reply) {
  // A reply replaces the achievement's whole list. One without an id stores nothing, but listeners
  // are still told.
  if (reply.m_achieveID) state->reached[reply.m_achieveID] = reply.m_condition_list;
  eventHub::emit(achievementsChanged);
}
void GS2U_getAchievementTargetResult(const msg::GS2U_getAchievementTargetResult& news) {
  // Result 0 is success, and the numbers then come in a message of their own.
  if (!news.m_result) return;
  message::stopAwaiting(msg::GS2U_SendAchievementTarget::id);  // it won't come after a refusal
  refused(news.m_errorCode);
}
void GS2U_getAchieveRewardsResult(const msg::GS2U_getAchieveRewardsResult& reply) {
  if (reply.m_result) refused(reply.m_errorCode);
  else {
    state->claimed.insert(reply.m_achieveID);
    say("AchievementsPage_Got",
        ScriptCallHost::phrase(AchievementData.Get(reply.m_achieveID).orEmpty().Name));
  }
  // Also raised after a refusal, so the page draws the state that still holds.
  eventHub::emit(achievementsChanged);
}

const Handlers handlers{
    GS2U_SendAchievementTarget, GS2U_getAchievementTargetResult, GS2U_getAchieveRewardsResult};

// Whoever has a place in a ranking can claim the reward for it each day.
void renewDailyClaims() {
  // Claims of achievements without a ranking stay, as their reward is given once.
  std::erase_if(state->claimed, [](int64_t id) { return AchievementData.Get(id).orEmpty().Ranking != 0; });
  eventHub::emit(achievementsChanged);
}
const EventHandler newDay{TimeManager::serverDayBegins, renewDailyClaims};

}  // namespace

// Stays empty until the server has answered, even for goals that need only a place, so mayClaim()
// can tell "not known" from "not reached".
List<Goal> goals(int64_t achievement) {
  constexpr int64_t places = 24;
  const auto reached = lookUp(state->reached, achievement);
  List<Goal> goals;
  if (!reached) return goals;
  for (const auto& [kind, needed] : rowsOf<2>(AchievementData.Get(achievement).orEmpty().Type)) {
    if (kind >= places) {
      // Kinds from 24 on don't use the server's numbers. With 10 needed, place 3 is enough, 11
      // isn't, and 0 means not listed.
      goals.push_back({BestPlayersManager::myself(BestPlayersManager::battleValues).rank, needed, true});
      continue;
    }
    const auto& all = *reached;
    const auto done = lookUp(all, kind, [](const auto& condition) { return condition.m_type; });
    // A kind that the reply leaves out counts as 0 done, so the goal still shows with what it
    // needs.
    goals.push_back({done ? done->m_curNum : 0, needed});
  }
  return goals;
}
// The first condition's kind decides before the ranking does: kind 12 takes Text4 even if the row
// has a ranking. An unknown achievement or one without conditions or ranking gets Text1.
std::string durationNote(int64_t achievement) {
  const auto& row = AchievementData.Get(achievement).orEmpty();
  const int64_t kind = row.Type.empty() ? 0 : row.Type[0][0];
  const char* text = "Title_Time_Text1";
  if (kind == 9) text = "Title_Time_Text3";
  else if (10 <= kind && kind <= 15) text = "Title_Time_Text4";
  else if (row.Ranking) text = "Title_Time_Text2";
  return ScriptCallHost::phrase(text);
}
void askGoals(int64_t achievement) { send(msg::U2GS_getAchievementTarget{achievement}); }
bool isClaimed(int64_t achievement) { return state->claimed.contains(achievement); }
void claim(int64_t achievement) { send(msg::U2GS_getAchieveRewards{achievement}); }

}  // namespace layer::PlayerTitleManager
