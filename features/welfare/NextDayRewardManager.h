#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "screens/Screen.h"

// Rewards that a new player claims one after the other. After each they have to wait a while for the
// next, so that they come back tomorrow.
namespace layer::NextDayRewardManager {

inline constexpr std::string_view changed = "getCurNexDayAwardMsg";

int64_t rewardId();    // the current one, a row of NextDayAward; 0: the server hasn't told
double secondsLeft();  // until the player can claim it
bool isTaken();
bool rewardWaits();     // the player can claim it now
bool hasRewardsLeft();  // false once the last one is claimed
void takeReward();

void openReward(Callback<> back = {});
inline const Screen<Callback<>> NextDayRewardPanel{
    .path = "ui/NextDayAward/NextDayAward", .chain = Chains::nextDayScreens};

}  // namespace layer::NextDayRewardManager
