#include "headless/SceneObjects.h"

#include "core/ModuleState.h"

namespace {

ModuleState<std::map<int64_t, LocalPlayer::Place>> objects;

}  // namespace

std::map<int64_t, LocalPlayer::Place>& headless::sceneObjects() { return *objects; }

std::optional<LocalPlayer::Place> GameSceneManager::FindSceneObject(int64_t id) {
  auto found = objects->find(id);
  if (found == objects->end()) return {};
  return found->second;
}
