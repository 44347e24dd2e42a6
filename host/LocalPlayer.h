#pragma once
#include <cstdint>
#include <string_view>

// The player's own figure in the scene. While there is none, these calls change nothing.
namespace LocalPlayer {

// By the host's name of the attribute: GuildID, Gold, GoldBind, HeadID, BattleValue, WingId, MountId.
void SetBaseProp(std::string_view attribute, int64_t value);
void SetGuildName(std::string_view name);
void CreateGuard(int64_t guardId);  // the guardian that follows

}  // namespace LocalPlayer
