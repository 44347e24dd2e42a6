#pragma once
#include <cstdint>
#include <string_view>

namespace layer::ServerSwitchManager {

// The switches that the server turns activities on and off with.
bool activityIsOpen(int64_t switchId);
bool knowsSwitches();                         // false until the server has told them
void setSwitch(int64_t switchId, bool open);  // holds until the server's next list

// Event: a switch has changed, whose id comes with it. Without an id, the server has told all switches anew.
inline constexpr std::string_view changed = "ActivitySwitchesChanged";

bool isLoginRewardTaken(int64_t day);
bool isLevelRewardTaken(int64_t level);
bool isFirstRechargeRewardTaken();  // the first of the rewards for the player's first recharge

}  // namespace layer::ServerSwitchManager
