#pragma once
#include <map>

#include "host/Weddings.h"

namespace layer::headless {

// The palace where couples meet. Unless a test says otherwise, NPCs stand where the map begins, and partners
// are always together.
struct WeddingScene {
  std::map<int64_t, LocalPlayer::Place> npcs;
  bool partnersAreApart = false;
};
WeddingScene& weddingScene();

}  // namespace layer::headless
