/*
 * Keeps the list of secret dungeons for the account and sends a number of small requests about
 * dungeons, teams and rankings. openSecretDungeons asks for the list, and the handler of the
 * answer stores it, sorts it and emits secretDungeonsChanged, upon which screens can read
 * secretDungeons() again. The other functions mostly turn their arguments into one message and
 * keep nothing.
 */
#include "shared/dungeons/DungeonRequests.h"

#include <algorithm>

#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "schema/WinSelectRewardPanel.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/say.h"

namespace layer::DungeonManager {
namespace {
AccountState<List<SecretDungeon>> knownSecretDungeons;
}

const List<SecretDungeon>& secretDungeons() { return *knownSecretDungeons; }
// The screen opens without waiting for the answer. Until secretDungeonsChanged comes,
// secretDungeons() still returns what was stored before.
void openSecretDungeons(Callback<> back) {
  send(msg::U2GS_GetSecretDungeonInfo{});
  SecretDungeonsPanel.Open(std::move(back));
}
void GS2U_GetSecretDungeonInfoResult(const msg::GS2U_GetSecretDungeonInfoResult& reply) {
  *knownSecretDungeons = reply.m_secretDungeonInfoList;
  // Sorts by rising state, and dungeons of the same state keep the server's order: the states 2,
  // 1, 2 become 1, 2, 2 with the two last ones in their old sequence.
  std::ranges::stable_sort(*knownSecretDungeons, {}, &SecretDungeon::m_state);
  // Comes after the sort, so that listeners read the finished list.
  eventHub::emit(secretDungeonsChanged);
}
void GS2U_SecretInviteCopyMapResult(const msg::GS2U_SecretInviteCopyMapResult& reply) {
  // After a refusal the panel stays open, and the player can choose again.
  if (!refused(reply.m_result)) SecretDungeonFriendsPanel.Close();
}

void enterSecretDungeon(int64_t secretId) { send(msg::U2GS_EnterSecretCopyMap{.m_secretID = secretId}); }
void inviteToSecretDungeon(int64_t secretId, int64_t inviteType, const List<int64_t>& playerIds) {
  send(msg::U2GS_SecretInviteCopyMap{
      .m_secretID = secretId, .m_inviteType = inviteType, .m_playerIDList = playerIds});
}

void declineTeamInvitation(std::string_view inviterId) {
  send(msg::U2GS_AckInviteCreateTeam{.m_inviterPlayerID = toWhole(inviterId)});
}
void answerRingInvitation(int64_t agrees, int64_t playerId) {
  send(msg::U2GS_AnswerFightRingInvite{.m_isAgree = agrees, .m_playerID = playerId});
}
// Sends no message itself but calls another feature by its name.
void askForRanking(int64_t type) { callFeature("GameRankingManager.RequireOneRankingData", {type, true}); }
void askForDungeons() { send(msg::U2GS_GetDungeonInfo{}); }
void askForDungeonRanking(int64_t dungeonId) { send(msg::U2GS_GetDungeonRankInfo{.m_dungeonID = dungeonId}); }
void resetTeamRuns(int64_t dungeonId) { send(msg::U2GS_ResetGroupFightCount{.m_dungeonID = dungeonId}); }
void turnCard(int64_t cardId) { send(msg::U2GS_FlipCard{.m_cardID = cardId}); }

// Looks only at the last chapter. Both lists are checked first, because back() must not be called
// on an empty one.
int64_t latestStoryDungeon() {
  const auto& chapters = StoryDungeonManager::allChapters();
  if (chapters.empty() || chapters.back().m_dungeonInfoList.empty()) return 0;
  return chapters.back().m_dungeonInfoList.back().m_dungeonID;
}

}  // namespace layer::DungeonManager
