#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// The host calls this module when the player taps another player on the map.
namespace layer::TappedPlayerManager {

struct TappedPlayer {
  Vector3 pos = {};
  int64_t id = 0;
  std::string name = {};
  int64_t career = 0, fateLevel = 0;
};
inline const Screen<TappedPlayer> TappedPlayerPanel{
    .path = "ui/RemotePlayerPanel/RemotePlayerPanel", .chain = Chains::otherPlayerScreens};

}  // namespace layer::TappedPlayerManager
