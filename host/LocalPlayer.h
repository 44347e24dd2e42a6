#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The player's own figure in the scene. What it has, and what shows above its head, is told at the login,
// before there is a figure, and then only when it changes. So the host keeps it for the figure of each map,
// and forgets it when the player logs out.
namespace LocalPlayer {

// The host's names of attributes: GuildID, Gold, GoldBind, HeadID, BattleValue, WingId, MountId, HonourLevel.
void SetBaseProp(std::string_view attribute, int64_t value);
void SetGuildName(std::string_view name);
void CreateGuard(int64_t guardId);  // the guardian that follows the figure
void SetAIControl(bool on);         // the figure fights by itself
void UnloadFollowObject();
bool isTransformed();  // it has another shape, such as that of a dragon god
bool isFighting();

// What the host shows about the player, such as above their head.
void PlayerBasePropertyChanged(int64_t index, int64_t value);  // the attribute by the server's number
void SetName(std::string_view name);
void SetCharaSuitLevel(int64_t level);
void OnGuildTeamChanged();  // the player's guild or team has changed: so do the marks above heads
void SetWeddingInfo(int64_t partnerId, std::string_view partner, int64_t state);

}  // namespace LocalPlayer

namespace ScriptCallHost {

int64_t GetGuideId();  // the same as HostGuideManager::GetGuideId()
// The answer to PlayerInfo.HostCallCheckCurrencyEnough: whether the player can pay, and how many diamonds
// that takes.
void CheckCurrencyResultCall(int64_t code, int64_t diamonds);

}  // namespace ScriptCallHost
}  // namespace layer
