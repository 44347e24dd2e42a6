#pragma once
#include <map>

#include "host/SceneObjects.h"

namespace layer::headless {

// Objects that tests have put on the map, by their ids.
std::map<int64_t, LocalPlayer::Place>& sceneObjects();
List<GameSceneManager::Fallen>& fallen();
void startAt(LocalPlayer::Place place);   // where the player stands on the next map
void leavePlace();                        // the player walks off, or is taken to another map
bool hasLeftPlace();                      // since the last call
void arriveAt(LocalPlayer::Place place);  // the player gets there; at a gate they are asked whether to enter

}  // namespace layer::headless
