#include "core/Module.h"
#include "shared/menu/MainMenuManager.h"

namespace layer {
namespace WorldState {
namespace {

int64_t init() {
  MainMenuManager::MainMenuPanel.Open();
  MainMenuManager::TeamsBar.Open();
  return 1;
}

void release() {
  MainMenuManager::TeamsBar.Close();
  MainMenuManager::MainMenuPanel.Close();
}

}  // namespace
}  // namespace WorldState

MODULE("gamestate/WorldState", WorldState, init, release)

// Both keep the same screens open.
namespace GamePlayState = WorldState;
MODULE("gamestate/GamePlayState", GamePlayState, init, release)

}  // namespace layer
