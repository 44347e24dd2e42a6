#pragma once
#include "host/Node.h"

namespace layer {

// A couple's date, as the host's scene shows it.
namespace GameSceneManager {

void PlayDateFireworks(int64_t kind, int64_t action, int64_t playerId);  // who set them off
// What the player does together with another. At its end the host calls CPDateManager.DatingActionFinish.
void ActiveDatingAction(int64_t kind, int64_t action, int64_t playerId);
Vector3 GetPlayerHeadPosition(int64_t playerId);  // in the view

}  // namespace GameSceneManager

namespace LocalPlayer {

// The figure changes to another career, with the items that this one wears; 0 is none.
struct Dressed {
  int64_t career = 0, fateExp = 0, fateLevel = 0;
  int64_t weapon = 0, body = 0, weaponFashion = 0, bodyFashion = 0;
};
void UpdatePlayerProps(const Dressed& dressed);

}  // namespace LocalPlayer
}  // namespace layer
