#pragma once
#include <string_view>

#include "core/message.h"
#include "features/teams/BaseTeamManager.h"

// Shared by the sources of the team alone.
namespace BaseTeamManager {

// Events
inline constexpr std::string_view autoApplyChanged = "OnSetAutoApplyTeamResult";

Team& own();
void endCall();                        // the leader's, which waits on the main menu
void changed();                        // somebody applies, or invites the player, or no more
std::string nameOf(int64_t playerId);  // of a member, as texts may show it; "" for others

extern const Handlers members, requests, invitationsAndCalls, vote;

}  // namespace BaseTeamManager
