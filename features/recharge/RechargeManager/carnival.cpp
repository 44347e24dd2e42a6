/*
 * Keeps for the current account which carnival rewards are claimed and which have a red dot. Two
 * messages from the server replace these two parts of the state separately, and the queries read
 * them without asking the server.
 */
#include <set>

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "features/recharge/RechargeManager/RechargeManager.h"

// The carnival's rewards, and which of them have a red dot.
namespace layer::RechargeManager {
namespace {

struct State {
  std::map<int64_t, std::set<int64_t>> taken;  // those that were claimed
  msg::GS2U_carnival_give_award_rea_point red;
};
AccountState<State> state;

void GS2U_carnival_give_award_info(const msg::GS2U_carnival_give_award_info& all) {
  // The message brings the full list, so older entries go first, including those added by
  // setCarnivalRewardTaken().
  state->taken.clear();
  for (const auto& reward : all.m_info_list)
    state->taken[reward.m_id].insert(reward.m_index_list.begin(), reward.m_index_list.end());
}
void GS2U_carnival_give_award_rea_point(const msg::GS2U_carnival_give_award_rea_point& all) {
  state->red = all;
  eventHub::emit("ServerOpenYearRedPointDeal");
}

const Handlers handlers{GS2U_carnival_give_award_info, GS2U_carnival_give_award_rea_point};

}  // namespace

bool isCarnivalRewardTaken(int64_t id, int64_t index) {
  auto reward = lookUp(state->taken, id);
  return reward && reward->contains(index);
}
// Notes a claim locally; the red dots stay as the server last sent them.
void setCarnivalRewardTaken(int64_t id, int64_t index) { state->taken[id].insert(index); }
// The first red reward in the server's order, so its id can be opened directly.
int64_t waitingCarnivalReward() {
  for (const auto& [id, isShown] : state->red.m_info_list)
    if (isShown == 1) return id;
  return 0;
}
bool carnivalIsRed() {
  return std::ranges::any_of(
      state->red.m_info_list, [](const auto& reward) { return reward.m_is_show == 1; });
}
bool isCarnivalRewardRed(int64_t id) {
  for (const auto& reward : state->red.m_info_list)
    if (reward.m_id == id) return reward.m_is_show == 1;
  return false;
}

}  // namespace layer::RechargeManager
