#pragma once
#include "core/timer.h"
#include "host/GameSceneManager.h"

namespace layer {

// Runs `show` now, or once the next map has loaded: a screen that opens before would close with the old one.
inline void onceLoaded(Callback<> show) {
  if (GameSceneManager::IsLoading()) timer::delay(0, std::move(show));
  else show();
}

}  // namespace layer
