#pragma once
#include "host/HostTaskManager.h"

namespace headless {

// What a real host knows of the game and this one is told.
struct Given {
  std::optional<HostTaskManager::MainTask> mainTask;
  bool guideScene = false;
};
Given& given();

}  // namespace headless
