#include "headless/SceneObjects.h"

#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"

namespace {

ModuleState<std::map<int64_t, LocalPlayer::Place>> objects;

}  // namespace

std::map<int64_t, LocalPlayer::Place>& headless::sceneObjects() { return *objects; }

std::optional<LocalPlayer::Place> GameSceneManager::FindSceneObject(int64_t id) {
  auto found = objects->find(id);
  if (found == objects->end()) return {};
  return found->second;
}
void GameSceneManager::CopyMapAwardList(const List<Drop>& coins, const List<Drop>& chests, int64_t objectId) {
  headless::scene().asked.push_back(
      str("CopyMapAwardList ", coins.size(), " ", chests.size(), " of ", objectId));
}
