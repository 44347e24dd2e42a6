#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/DungeonRequests.h"
#include "screens/Screen.h"

// The secret dungeons to which the player can invite friends (those of the hub are in SecretDungeonManager),
// and requests that others call by name.
namespace layer::DungeonManager {

// The secret dungeons that are there now, sorted by their state. openSecretDungeons asks the server
// for them and opens their screen.
using SecretDungeon = decltype(msg::GS2U_GetSecretDungeonInfoResult::m_secretDungeonInfoList)::value_type;
const List<SecretDungeon>& secretDungeons();
inline constexpr std::string_view secretDungeonsChanged = "SecretDungeonsChanged";
void openSecretDungeons(Callback<> back = {});
inline const Screen<Callback<>> SecretDungeonsPanel{
    .path = "ui/FBPanel/Demon/DemonMainPanelTop", .chain = Chains::secretDungeonScreens};
// Asks which friends to take along. It is handed the id of the dungeon.
inline const Screen<int64_t> SecretDungeonFriendsPanel{
    .path = "ui/FBPanel/Demon/FBFriendsPanel", .chain = Chains::secretDungeonScreens};
void enterSecretDungeon(int64_t secretId);
void inviteToSecretDungeon(int64_t secretId, int64_t inviteType, const List<int64_t>& playerIds);

// For features that aren't in this tree, which call these by name.
void declineTeamInvitation(std::string_view inviterId);
void answerRingInvitation(int64_t agrees, int64_t playerId);
void askForRanking(int64_t type);
void askForDungeons();
void askForDungeonRanking(int64_t dungeonId);
void resetTeamRuns(int64_t dungeonId);
void turnCard(int64_t cardId);

int64_t latestStoryDungeon();  // the last dungeon of the story that the player has reached, or 0

}  // namespace layer::DungeonManager
