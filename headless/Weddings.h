#pragma once
#include <map>

#include "host/Weddings.h"

namespace layer::headless {

// NPCs stand where the map begins, and partners are always together, unless this says otherwise.
struct WeddingScene {
  std::map<int64_t, LocalPlayer::Place> npcs;
  bool partnersAreApart = false;
};
WeddingScene& weddingScene();

}  // namespace layer::headless
