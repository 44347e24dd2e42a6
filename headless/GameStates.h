#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace layer::headless {

void start();  // starts the layer and shows the login

// Loses the connection to the game server. It is back at once, and the server then lets the player into their
// map again.
void loseConnection();

// The module of the game state that is running: "gamestate/LoginState".
std::string_view gameState();

struct Scene {
  int64_t mapId = 0;
  bool guide = false;  // the map that teaches the game
  bool demonSquareGuide = false, battlefieldGuide = false;
  bool local = false;        // the fight runs without the server
  bool reconnected = false;  // a lost connection is back, and the server still tells what was missed
  bool transformed = false;  // the player's figure has another shape
  bool fighting = false;     // the player is fighting
  std::vector<std::string> hostRequests;  // what else the layer has asked of the scene, oldest first
};
Scene& scene();
std::string placeName();                // the name of the map
void noteRequest(std::string request);  // adds it to hostRequests

}  // namespace layer::headless
