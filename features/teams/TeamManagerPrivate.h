#pragma once
#include <string_view>

#include "core/message.h"
#include "features/teams/TeamManager.h"
#include "shared/notices/CommonNotice.h"

// Shared by the sources of the team alone.
namespace layer::TeamManager {

// Events
inline constexpr std::string_view autoApplyChanged = "OnSetAutoApplyTeamResult";

Team& mutableTeam();
void endCall();                        // the leader's, which waits on the main menu
void tellTeamChanged();                // somebody applies, or invites the player, or no more
std::string nameOf(int64_t playerId);  // of a member, as texts may show it; "" for others

// What another member brings up. It waits until the player has answered what they were asked before.
void askForMember(
    ConfirmQuestion::News news, std::string text, Callback<> agrees, const Callback<>& refuses = {});

extern const Handlers members, requests, invitationsAndCalls, vote;

}  // namespace layer::TeamManager
