#include "core/Module.h"
#include "shared/menu/MainMenuManager.h"

namespace layer {
namespace WorldState {
namespace {

int64_t init() {
  MainMenuManager::OldMainMenuPanel.Open();
  MainMenuManager::TeamsBar.Open();
  return 1;
}

void release() {
  MainMenuManager::TeamsBar.Close();
  MainMenuManager::OldMainMenuPanel.Close();
}

}  // namespace
}  // namespace WorldState

MODULE("gamestate/WorldState", WorldState, init, release)

// Both states keep the same screens open.
namespace GamePlayState = WorldState;
MODULE("gamestate/GamePlayState", GamePlayState, init, release)

}  // namespace layer
