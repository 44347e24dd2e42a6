/*
 * Turns each call into one message to the server and keeps no state. Where a reply type is named,
 * the request awaits it; the answers to invitations and U2GS_GetDungeonInfo name none.
 */
#include "manager/FBRequests.h"

#include "core/message.h"
#include "schema/FBManager.h"
#include "schema/FBRequests.h"

namespace FBManager {

// Awaits the same reply as U2GS_RequestEnterMap, so the handler in FBManager loads this map too.
void U2GS_EnterSecretCopyMap(int64_t secretId) {
  send(msg::U2GS_EnterSecretCopyMap{.m_secretID = secretId}, awaiting<msg::GS2U_RequestEnterMapResult>);
}
void U2GS_SecretInviteCopyMap(int64_t secretId, int64_t inviteType, const List<int64_t>& playerIds) {
  send(
      msg::U2GS_SecretInviteCopyMap{
          .m_secretID = secretId, .m_inviteType = inviteType, .m_playerIDList = playerIds},
      awaiting<msg::GS2U_SecretInviteCopyMapResult>);
}
// Agreement is fixed at 0, unlike in U2GS_AnswerFightRingInvite, which carries either answer.
void U2GS_AckInviteCreateTeam(int64_t inviterId) {
  send(msg::U2GS_AckInviteCreateTeam{.m_inviterPlayerID = inviterId, .m_isAgree = 0});
}
void U2GS_AnswerFightRingInvite(bool agrees, int64_t playerId) {
  send(msg::U2GS_AnswerFightRingInvite{.m_isAgree = agrees, .m_playerID = playerId});
}

void U2GS_GetDungeonInfo() { send(msg::U2GS_GetDungeonInfo{}); }
void U2GS_GetDungeonRankInfo(int64_t dungeonId) {
  send(msg::U2GS_GetDungeonRankInfo{.m_dungeonID = dungeonId}, awaiting<msg::GS2U_GetDungeonRankInfoResult>);
}
void U2GS_ResetGroupFightCount(int64_t dungeonId) {
  send(msg::U2GS_ResetGroupFightCount{.m_dungeonID = dungeonId},
       awaiting<msg::GS2U_ResetGroupFightCountResult>);
}

}  // namespace FBManager
