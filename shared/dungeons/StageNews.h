#pragma once
#include <string>

#include "core/Registered.h"

namespace layer {

// What stands beside the award of an activity's stages, told by the feature whose map it is: how much is missing to
// the next one, for example.
//
//   const StageNews news{MapAi::melee, scoreOfNextStage};
struct StageNews : Registered<StageNews> {
  StageNews(int64_t mapAi, std::string (*says)(), std::source_location at = std::source_location::current())
      : Registered(at), mapAi(mapAi), says(says) {}

  const int64_t mapAi;
  std::string (*const says)();
};

}  // namespace layer
