#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The player's own figure in the scene. While there is none, these calls change nothing.
namespace LocalPlayer {

// By the host's name of the attribute: GuildID, Gold, GoldBind, HeadID, BattleValue, WingId, MountId.
void SetBaseProp(std::string_view attribute, int64_t value);
void SetGuildName(std::string_view name);
void CreateGuard(int64_t guardId);  // the guardian that follows
void SetAIControl(bool on);         // it fights by itself
void UnloadFollowObject();
bool isTransformed();  // into a dragon god, for example
bool isFighting();

// What the host shows of the player wherever it can.
void PlayerBasePropertyChanged(int64_t index, int64_t value);  // by the server's number
void SetName(std::string_view name);
void SetCharaSuitLevel(int64_t level);
void OnGuildTeamChanged();  // who belongs to them: marks over heads
void SetWeddingInfo(int64_t partnerId, std::string_view partner, int64_t state);

}  // namespace LocalPlayer

namespace ScriptCallHost {

int64_t GetGuideId();  // the guide that runs; 0 none
void CheckCurrencyResultCall(
    int64_t code,
    int64_t diamonds);  // what PlayerInfo::HostCallCheckCurrencyEnough found

}  // namespace ScriptCallHost
}  // namespace layer
