#pragma once
#include "config/Chains.h"
#include "core/List.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// Rewards that the server keeps until the player collects them.
namespace layer::KeptRewardsManager {

List<TaskShown> rewards();
void takeReward(int64_t rewardId);
// Events: a reward was claimed, with its id; and whether there are rewards to claim.
inline constexpr std::string_view taken = "GS2U_feedbackRewards";
inline constexpr std::string_view keptRewardsChanged = "rewardBtnRefresh";

inline const Screen<> KeptRewardsPanel{
    .path = "ui/RewardsPanel/RewardsMainPanel", .chain = Chains::invitationScreens, .later = true};

}  // namespace layer::KeptRewardsManager
