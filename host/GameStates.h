#pragma once

// The host's game states: the login, the main city and all other maps.
namespace GameStates {

void LoggedIn();     // to the game server: from now on it may send what belongs to no screen
void BackToLogin();  // leaves the game server

}  // namespace GameStates
