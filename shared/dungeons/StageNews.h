#pragma once
#include <string>

#include "core/Registered.h"

namespace layer {

// A text beside the reward for the stage that an activity has reached, such as how much is missing to the
// next stage. The feature declares it for its maps, by their AI code:
//
//   const StageNews news{MapAi::melee, scoreOfNextStage};
struct StageNews : Registered<StageNews> {
  StageNews(int64_t mapAi, std::string (*says)(), std::source_location at = std::source_location::current())
      : Registered(at), mapAi(mapAi), says(says) {}

  const int64_t mapAi;
  std::string (*const says)();
};

}  // namespace layer
