#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The host's game states: the login, the main city and all other maps. What the host calls when one begins and
// ends stands in host/README.md.
namespace GameStates {

void LoggedIn();     // to the game server: from now on it may send what belongs to no screen
void BackToLogin();  // leaves the game server., but not before the next frame: a handler asks for it

}  // namespace GameStates

namespace ScriptCallHost {

// The server ended the game: back to the login with its reason, or on to new resources.
void ShowGoLogin(std::string_view text);
void BeginUpdateResource(int64_t reason);

}  // namespace ScriptCallHost
}  // namespace layer
