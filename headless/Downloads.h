#pragma once
#include "host/Downloads.h"

namespace layer::headless {

// What the game still has to download, as a test or play sets it; at first nothing.
struct Downloads {
  int64_t size = 0, total = 0, speed = 0;
  bool remains = false, paused = false, all = false, mobileData = false, automatic = false;
};
Downloads& downloads();

}  // namespace layer::headless
