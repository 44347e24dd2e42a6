#pragma once
#include <cstdint>

#include "host/Callback.h"

// Where the player's own figure stands, and how it gets elsewhere in the loaded map.
namespace layer::LocalPlayer {

struct Place {
  double x = 0, z = 0;
  bool operator==(const Place&) const = default;
};
Place place();
bool IsOnConvoyCar();  // brings it somewhere

// The end runs once the figure has arrived, not when something stops it.
void MoveTo(Place place, Callback<> end = {});
void WalkTo(Place place, Callback<bool> end);  // also hears when something stops it: then it is false
void MoveToPlayer(int64_t playerId, Callback<> end = {});
void FlyTo(Place place);
void SetLocalMoveTarget(int64_t monsterId);  // goes to that monster and fights it
void Stop();

}  // namespace layer::LocalPlayer
