#pragma once
#include <string_view>

#include "core/message.h"
#include "features/teams/TeamManager.h"
#include "shared/notices/CommonNotice.h"

// Shared by the sources of the team alone.
namespace layer::TeamManager {

// Event: Team::joinsFreely has changed.
inline constexpr std::string_view autoApplyChanged = "OnSetAutoApplyTeamResult";

Team& mutableTeam();
void endCall();          // takes the leader's call off the main menu
void tellTeamChanged();  // draws the team's screens anew after small changes, such as a new applicant
// A member's name, made safe to show; empty for players outside the team.
std::string nameOf(int64_t playerId);

// Asks the player something that another member has brought up. It waits until no other question is open.
void askForMember(
    ConfirmQuestion::News news, std::string text, Callback<> agrees, const Callback<>& refuses = {});

extern const Handlers members, requests, invitationsAndCalls, vote;

}  // namespace layer::TeamManager
