#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/DungeonRequests.h"
#include "screens/Screen.h"

// Secret dungeons, and how far the story has come.
namespace layer::DungeonManager {

// The secret dungeons of now, the lowest state first. Asking for them opens their screen.
using SecretDungeon = decltype(msg::GS2U_GetSecretDungeonInfoResult::m_secretDungeonInfoList)::value_type;
const List<SecretDungeon>& secretDungeons();
inline constexpr std::string_view secretDungeonsChanged = "SecretDungeonsChanged";
void U2GS_GetSecretDungeonInfo(Callback<> back = {});
inline const Screen<Callback<>> SecretDungeonsPanel{
    .path = "ui/FBPanel/Demon/DemonMainPanelTop", .chain = Chains::secretDungeonScreens};
// Whom to take along into that dungeon.
inline const Screen<int64_t> SecretDungeonFriendsPanel{
    .path = "ui/FBPanel/Demon/FBFriendsPanel", .chain = Chains::secretDungeonScreens};
void U2GS_EnterSecretCopyMap(int64_t secretId);
void U2GS_SecretInviteCopyMap(int64_t secretId, int64_t inviteType, const List<int64_t>& playerIds);

// For features that others bring along, by name.
void U2GS_AckInviteCreateTeam(std::string_view inviterId);  // always no
void U2GS_AnswerFightRingInvite(int64_t agrees, int64_t playerId);
void U2GS_GetTopRankInfo(int64_t type);
void U2GS_GetDungeonInfo();
void U2GS_GetDungeonRankInfo(int64_t dungeonId);
void U2GS_ResetGroupFightCount(int64_t dungeonId);
void U2GS_FlipCard(int64_t cardId);

int64_t latestStoryDungeon();  // the last dungeon of the story that the player has reached, or 0

}  // namespace layer::DungeonManager
