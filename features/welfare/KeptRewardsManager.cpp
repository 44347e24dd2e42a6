/*
 * Keeps the list of rewards that the server holds for the player and notes which were claimed. A
 * reminder from the server only lights the menu entry; pressing that asks for the list, and the
 * list's arrival opens the panel. A claim goes out through takeReward, and its reply marks the
 * reward without removing it from the list.
 */
#include "features/welfare/KeptRewardsManager.h"

#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/message.h"
#include "schema/KeptRewardsManager.h"
#include "shared/gains/Gains.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"

namespace layer {
namespace KeptRewardsManager {
namespace {

struct State {
  msg::GS2U_RewardsInfo known;
  // Ids of rewards claimed since the last list came. They stay in known too, so that the panel can
  // show them as claimed.
  std::set<int64_t> taken;
  bool hasMore = false;  // the server has announced rewards that it hasn't told yet
};
AccountState<State> state;

bool hasRewards() {
  // With rewards 1 and 2 known and 1 taken, this is true; once 2 is taken as well it is false,
  // unless more are announced.
  return state->hasMore || std::ranges::any_of(state->known.m_info_list, [](const auto& reward) {
           return !state->taken.contains(reward.m_rewardID);
         });
}

void GS2U_remindRewards(const msg::GS2U_remindRewards&) {
  state->hasMore = true;
  eventHub::emit(keptRewardsChanged, true);
}
void GS2U_RewardsInfo(const msg::GS2U_RewardsInfo& all) {
  state->known = all;
  state->taken.clear();
  // Has to be cleared before hasRewards is asked below, which would otherwise be true even for an
  // empty list.
  state->hasMore = false;
  eventHub::emit(keptRewardsChanged, hasRewards());
  // The panel doesn't open by itself while message::tellsMissed() holds; the menu entry still
  // shows.
  if (hasRewards() && !message::tellsMissed()) KeptRewardsPanel.Open();
}
void GS2U_feedbackRewards(const msg::GS2U_feedbackRewards& reply) {
  if (!succeeded(reply.m_isSuc, "Fatetask_Gold_Text")) return;
  state->taken.insert(reply.m_rewardID);
  eventHub::emit(taken, reply.m_rewardID);
}
const Handlers handlers{GS2U_remindRewards, GS2U_RewardsInfo, GS2U_feedbackRewards};

void askForRewards() { send(msg::U2GS_reqRewardsInfo{}); }
const MainMenuEntry entry{
    {.name = "RewardsBtn",
     .shows = hasRewards,
     .red = [] { return true; },
     .press = askForRewards,
     .textKey = "RewardsMainPanel_Title"}};

}  // namespace

List<TaskShown> rewards() {
  List<TaskShown> rewards;
  for (const auto& reward : state->known.m_info_list)
    rewards.push_back(
        {.state = TaskShown::stateOf(state->taken.contains(reward.m_rewardID), true),
         .id = reward.m_rewardID,
         .text = reward.m_title,
         .rewards = gains(reward)});
  return rewards;
}
void takeReward(int64_t rewardId) { send(msg::U2GS_getRewardsInfo{rewardId}); }

}  // namespace KeptRewardsManager

namespace RewardsManager = KeptRewardsManager;  // its name outside the layer
MODULE("manager/RewardsManager", RewardsManager)

}  // namespace layer
