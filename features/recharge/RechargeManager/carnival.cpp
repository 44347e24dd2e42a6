#include <set>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "features/recharge/RechargeManager/RechargeManager.h"

// The carnival's rewards, and which of them have a red dot.
namespace layer::RechargeManager {
namespace {

struct State {
  std::map<int64_t, std::set<int64_t>> awards;  // those that were claimed
  msg::GS2U_carnival_give_award_rea_point red;
};
AccountState<State> state;

void GS2U_carnival_give_award_info(const msg::GS2U_carnival_give_award_info& all) {
  state->awards.clear();
  for (const auto& award : all.m_info_list)
    state->awards[award.m_id].insert(award.m_index_list.begin(), award.m_index_list.end());
}
void GS2U_carnival_give_award_rea_point(const msg::GS2U_carnival_give_award_rea_point& all) {
  state->red = all;
}

const Handlers handlers{GS2U_carnival_give_award_info, GS2U_carnival_give_award_rea_point};

}  // namespace

bool isCarnivalRewardTaken(int64_t id, int64_t index) {
  auto award = lookUp(state->awards, id);
  return award && award->contains(index);
}
void setCarnivalRewardTaken(int64_t id, int64_t index) { state->awards[id].insert(index); }
int64_t waitingCarnivalReward() {
  for (const auto& [id, isShown] : state->red.m_info_list)
    if (isShown == 1) return id;
  return 0;
}
bool carnivalIsRed() {
  return std::ranges::any_of(state->red.m_info_list, [](const auto& award) { return award.m_is_show == 1; });
}
bool isCarnivalRewardRed(int64_t id) {
  for (const auto& award : state->red.m_info_list)
    if (award.m_id == id) return award.m_is_show == 1;
  return false;
}

}  // namespace layer::RechargeManager
