#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "screens/Screen.h"

// One award after the other, each a while after the last: what makes a new player come back tomorrow.
namespace layer::NextDayAwardManager {

inline constexpr std::string_view changed = "getCurNexDayAwardMsg";

int64_t awardId();
double secondsLeft();
bool isTaken();
bool awardWaits();     // for the player to take it
bool hasAwardsLeft();  // until the last one is taken
void takeAward();

void openAward(Callback<> back = {});
inline const Screen<Callback<>> NextDayAwardPanel{
    .path = "ui/NextDayAward/NextDayAward", .chain = Chains::nextDayScreens};

}  // namespace layer::NextDayAwardManager
