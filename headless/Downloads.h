#pragma once
#include "host/Downloads.h"

namespace layer::headless {

// What this host has still to load, as somebody sets it. Nothing, at first.
struct Downloads {
  int64_t size = 0, total = 0, speed = 0;
  bool remains = false, paused = false, all = false, mobileData = false, automatic = false;
};
Downloads& downloads();

}  // namespace layer::headless
