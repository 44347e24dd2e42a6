#pragma once
#include <cstdint>

#include "core/List.h"

// Further requests about dungeons, for the features that show them.
namespace FBManager {

void U2GS_EnterSecretCopyMap(int64_t secretId);
void U2GS_SecretInviteCopyMap(int64_t secretId, int64_t inviteType, const List<int64_t>& playerIds);
void U2GS_AckInviteCreateTeam(int64_t inviterId);  // refuses
void U2GS_AnswerFightRingInvite(bool agrees, int64_t playerId);

void U2GS_GetDungeonInfo();
void U2GS_GetDungeonRankInfo(int64_t dungeonId);
void U2GS_ResetGroupFightCount(int64_t dungeonId);

}  // namespace FBManager
