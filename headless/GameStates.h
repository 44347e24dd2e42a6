#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace layer::headless {

void start();  // starts the layer and shows the login

// To the game server. It is back at once, and the server then lets the player into their map again.
void loseConnection();

// The game state that runs: "gamestate/LoginState".
std::string_view gameState();

struct Scene {
  int64_t mapId = 0;
  bool guide = false;  // it teaches the game
  bool demonSquareGuide = false, battlefieldGuide = false;
  bool local = false;        // its fight runs without the server
  bool reconnected = false;  // the connection has just come back
  bool transformed = false;  // the player's figure looks like something else
  bool fighting = false;     // the player
  int64_t totalWave = 0, curWave = 0;
  std::vector<std::string> hostRequests;  // what else the layer asked of the scene, in its order
};
Scene& scene();
std::string placeName();             // of the map
void noteRequest(std::string what);  // notes it there

}  // namespace layer::headless
