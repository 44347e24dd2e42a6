#pragma once
#include "config/Chains.h"
#include "core/List.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// Rewards that the server keeps until the player collects them.
namespace layer::KeptRewardsManager {

List<TaskShown> rewards();
void takeReward(int64_t rewardId);
inline constexpr std::string_view taken = "GS2U_feedbackRewards";           // the event, with the reward
inline constexpr std::string_view keptRewardsChanged = "rewardBtnRefresh";  // whether some wait

inline const Screen<> KeptRewardsPanel{
    .path = "ui/RewardsPanel/RewardsMainPanel", .chain = Chains::invitationScreens};

}  // namespace layer::KeptRewardsManager
