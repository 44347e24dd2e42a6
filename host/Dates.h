#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer {

namespace ScriptCallHost {

int64_t GetMapSettingTimeLimit(int64_t mapId);  // how many seconds a date on that map lasts

}  // namespace ScriptCallHost

// A couple's date, as the host's scene shows it.
namespace GameSceneManager {

void PlayDateFireworks(int64_t kind, int64_t action, int64_t playerId);  // playerId: who has set them off
// What the player does together with their partner. When it is over, the host calls
// CPDateManager.DatingActionFinish.
void ActiveDatingAction(int64_t kind, int64_t action, int64_t playerId);
Vector3 GetPlayerHeadPosition(int64_t playerId);  // its place in the view (Placing.h)

}  // namespace GameSceneManager

namespace LocalPlayer {

// The player's figure changes to another career, with the items that it wears there; 0: none.
struct Dressed {
  int64_t career = 0, fateExp = 0, fateLevel = 0;
  int64_t weapon = 0, body = 0, weaponFashion = 0, bodyFashion = 0;
};
void UpdatePlayerProps(const Dressed& dressed);

}  // namespace LocalPlayer
}  // namespace layer
