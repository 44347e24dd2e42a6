#pragma once
#include <map>

#include "host/SceneObjects.h"

namespace layer::headless {

std::map<int64_t, LocalPlayer::Place>& sceneObjects();  // by their ids
List<GameSceneManager::Fallen>& fallen();
void startAt(LocalPlayer::Place place);   // the player, on the next map
void arriveAt(LocalPlayer::Place place);  // the player: a gate there asks them to enter

}  // namespace layer::headless
