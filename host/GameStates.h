#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The host's game states: the login, the main city and all other maps. What the host calls when one begins
// and ends stands in host/README.md.
namespace GameStates {

// The player is on the game server: from now on that may send records that belong to no screen.
void LoggedIn();
// Leaves the game server, but not before the next frame, as a handler calls this.
void BackToLogin();

}  // namespace GameStates

namespace ScriptCallHost {

// The server has ended the game. The first goes back to the login and shows why, the second downloads new
// resources.
void ShowGoLogin(std::string_view text);
void BeginUpdateResource(int64_t reason);

}  // namespace ScriptCallHost
}  // namespace layer
