#pragma once
#include "features/assistant/AssistantJob.h"

namespace layer {

// An activity on a map of its own. The assistant goes there by way of the city, and the job ends once the
// player is back:
//
//   constexpr MapActivity melee{2110000, MeleeManager::enter};
//   const AssistantJob job{{.id = 14, ..., .step = [](int64_t at) { return melee.step(at); }}};
struct MapActivity {
  static constexpr int64_t there = 4, leaves = 5;  // steps; before `there` the player is on the way

  int64_t map = 0;  // its id, or up to 1000 its MapAi
  void (*enter)() = nullptr;

  bool isThere() const;
  int64_t step(int64_t at) const;
};

}  // namespace layer
