#pragma once
#include <cstdint>
#include <string_view>

namespace layer::ServerSwitchManager {

// The switches that the server turns activities on and off with.
bool activityIsOpen(int64_t switchId);
bool knowsSwitches();                         // it has told them
void setSwitch(int64_t switchId, bool open);  // until the server's next list

// The event; it names the switch, or none when all have come.
inline constexpr std::string_view changed = "ActivitySwitchesChanged";

// What the player has taken.
bool isLoginRewardTaken(int64_t day);
bool isLevelRewardTaken(int64_t level);
bool isFirstRechargeRewardTaken();  // of its first day

}  // namespace layer::ServerSwitchManager
