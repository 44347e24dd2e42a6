#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "screens/Screen.h"

// One award after the other, each a while after the last: what makes a new player come back tomorrow.
namespace layer::NextDayRewardManager {

inline constexpr std::string_view changed = "getCurNexDayAwardMsg";

int64_t rewardId();
double secondsLeft();
bool isTaken();
bool rewardWaits();     // for the player to take it
bool hasRewardsLeft();  // until the last one is taken
void takeReward();

void openReward(Callback<> back = {});
inline const Screen<Callback<>> NextDayRewardPanel{
    .path = "ui/NextDayAward/NextDayAward", .chain = Chains::nextDayScreens};

}  // namespace layer::NextDayRewardManager
