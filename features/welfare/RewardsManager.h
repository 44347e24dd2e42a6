#pragma once
#include "config/UISceneChainDef.h"
#include "core/List.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// Rewards that the server keeps until the player collects them.
namespace layer::RewardsManager {

List<TaskShown> rewards();
void U2GS_getRewardsInfo(int64_t rewardId);
inline constexpr std::string_view taken = "GS2U_feedbackRewards";  // the event, with the reward
inline constexpr std::string_view told = "rewardBtnRefresh";       // whether some wait

inline const Screen<> RewardsMainPanel{
    .path = "ui/RewardsPanel/RewardsMainPanel", .chain = UISceneChainDef::RewardsChain};

}  // namespace layer::RewardsManager
